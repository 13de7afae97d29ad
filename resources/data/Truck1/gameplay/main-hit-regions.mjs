// The tubs of ice cream overlap, so a tap counts only on the pixels of a tub: one mask for each flavour and tier.
import { createHash } from 'node:crypto';
import { gzipSync } from 'node:zlib';

const ids = [0, 1, 2, 3].flatMap(flavour => [0, 1].map(tier => `main${flavour}-${tier}`));

export const pictures = ids.map(id => `Truck1/gameplay/main/${id}`);

export default async pictures => ({
  schemaVersion: 1,
  regions: await Promise.all(pictures.map(async ({ width, height, fingerprint, mask }, i) => {
    const bits = await mask();
    return {
      id: ids[i],
      sourceSha256: fingerprint,
      maskSha256: createHash('sha256').update(bits).digest('hex'),
      gzipBase64: gzipSync(bits, { level: 9 }).toString('base64'),
      width,
      height,
    };
  })),
});
