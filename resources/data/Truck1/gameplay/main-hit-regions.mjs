// The tubs of ice cream overlap, so only taps on a tub's own pixels count. Each flavour and tier has a mask of them.
import { createHash } from 'node:crypto';
import { gzipSync } from 'node:zlib';

export const pictures = 'Truck1/gameplay/main';

export default async pictures => ({
  schemaVersion: 1,
  regions: await Promise.all(pictures.map(async ({ id, width, height, fingerprint, mask }) => {
    const bits = await mask();
    return {
      id,
      sourceSha256: fingerprint,
      maskSha256: createHash('sha256').update(bits).digest('hex'),
      gzipBase64: gzipSync(bits, { level: 9 }).toString('base64'),
      width,
      height,
    };
  })),
});
