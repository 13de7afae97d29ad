// Assembles pictures from parts. The href of a <use> can be kit:NAME (a shared part), picture:PATH (another picture) or
// fluent:NAME (an icon of the Fluent Emoji set).
import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

const resources = fileURLToPath(new URL('../resources/', import.meta.url));
const reference = /<use\b([^>]*?)\bhref="((?:fluent|kit|picture):[\w/-]+)"([^>]*?)\/>/g;

const sources = new Map();
let icons;

const fileOf = name => name.replace('picture:', 'pictures/').replace('kit:', 'kit/') + '.svg';

function read(name) {
  if (!sources.has(name)) {
    try {
      sources.set(name, readFileSync(resources + fileOf(name), 'utf8'));
    } catch {
      throw new Error(`there is no resources/${fileOf(name)}`);
    }
  }
  return sources.get(name);
}

const fingerprints = new Map();

// Returns a hash of the picture's or part's source and of all parts that it uses, except icons. If a part is missing, the
// error's `source` is the file that uses it.
export function fingerprint(name) {
  if (fingerprints.get(name) === 'in work') throw new Error(`${name} contains itself`);
  if (!fingerprints.has(name)) {
    const text = read(name);
    const hash = createHash('sha256').update(text);
    fingerprints.set(name, 'in work');
    try {
      for (const [, , used] of text.matchAll(reference)) if (!used.startsWith('fluent:')) hash.update(fingerprint(used));
    } catch (error) {
      fingerprints.delete(name);
      error.source ??= fileOf(name);
      throw error;
    }
    fingerprints.set(name, hash.digest('hex'));
  }
  return fingerprints.get(name);
}

export function size(path) {
  const [root] = /<svg[^>]*>/.exec(read(`picture:${path}`)) ?? [''];
  return ['width', 'height'].map(side => Number(new RegExp(` ${side}="(\\d+)"`).exec(root)?.[1]));
}

function part(name) {
  if (name.startsWith('fluent:')) {
    icons ??= JSON.parse(readFileSync(new URL('node_modules/@iconify-json/fluent-emoji/icons.json', import.meta.url))).icons;
    const icon = icons[name.slice(7)];
    if (!icon) throw new Error(`there is no icon ${name}`);
    // The icons' inner shadows multiply alpha by 127, which makes jagged edges. A factor of 1 keeps them smooth.
    const body = icon.body.replaceAll(' 0 0 0 127 0"', ' 0 0 0 1 0"');
    return { box: `0 0 ${icon.width ?? 32} ${icon.height ?? 32}`, body };
  }
  const [, root, body] = /<svg([^>]*)>([\s\S]*)<\/svg>/.exec(read(name));
  const box = /viewBox="([^"]+)"/.exec(root)?.[1]
    ?? `0 0 ${/ width="([\d.]+)/.exec(root)[1]} ${/ height="([\d.]+)/.exec(root)[1]}`;
  return { box, body };
}

// Returns the picture as SVG text that contains all its parts.
export function assemble(path) {
  let parts = 0;
  const resolve = svg => svg.replace(reference, (_, before, name, after) => {
    const { box, body } = part(name);
    const prefix = `p${parts++}-`;
    const own = resolve(body).replace(/\bid="/g, `id="${prefix}`).replace(/url\(#/g, `url(#${prefix}`)
      .replace(/href="#/g, `href="#${prefix}`);
    const attributes = `${before} ${after}`.replace(/\s+/g, ' ').trim();
    const transform = /transform="([^"]+)"/.exec(attributes)?.[0] ?? '';
    return `<g ${transform}><svg ${attributes.replace(transform, '')} viewBox="${box}">${own}</svg></g>`;
  });
  return resolve(read(`picture:${path}`));
}
