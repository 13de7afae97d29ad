// make-resources.mjs OUTDIR: the part of build-resources that builds changed resources, on all cores.
// OUTDIR/manifest.tsv lists all resources. Its last column is a hash of the sources and tools that each was made from.
import { execFile } from 'node:child_process';
import { createHash } from 'node:crypto';
import { copyFileSync, mkdirSync, readFileSync, readdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { assemble, fingerprint, size } from './pictures.mjs';

const tools = fileURLToPath(new URL('.', import.meta.url));
const resources = join(tools, '../resources');
const out = process.argv[2];
const endings = {
  texture: ['.png', '@2.png', '@4.png'], music: ['.ogg'], sound: ['.ogg'], font: ['.ttf'], text: ['.json'],
};

const digest = (...texts) =>
  texts.reduce((hash, text) => hash.update(`${text.length}:`).update(text), createHash('sha256')).digest('hex');
const readTools = (...names) => digest(...names.map(name => readFileSync(join(tools, name))));
const list = (folder, pattern) => readdirSync(join(resources, folder), { recursive: true }).filter(name => pattern.test(name));

function run(program, args, input = '') {
  return new Promise((done, failed) => {
    const child = execFile(program, args, { encoding: 'buffer' }, (error, output, complaint) =>
      error ? failed(new Error(complaint.toString().trim() || error.message)) : done(output));
    child.stdin.on('error', () => {}); // a program that fails early does not read all its input
    child.stdin.end(input);
  });
}

const draw = (path, target) => run(join(out, '.draw-picture'), [target], assemble(path));

// The file gets its name only when it is complete, so an interrupted build leaves no broken file.
function place(target, write) {
  write(`${target}.new`);
  renameSync(`${target}.new`, target);
}

// The functions below return a list of resources. "source" is for error messages, "from" returns the hash of everything
// that the resource depends on, and "make" builds it and returns its size or length for the manifest, if it has one.

const drawing = readTools('pictures.mjs', 'draw-picture.cpp', 'package-lock.json');
const look = path => digest(drawing, fingerprint(`picture:${path}`));

function pictures() {
  return list('pictures', /\.svg$/).map(file => {
    const path = file.slice(0, -4);
    return { path, kind: 'texture', source: `pictures/${file}`, from: () => look(path), make: target => draw(path, target) };
  });
}

function sounds() {
  const playing = readTools('play-sound.mjs', 'play-notes.cpp', '../resources/sounds/kit.sh');
  const paths = new Set(list('sounds', /\/.*\.(abc|sh)$/).map(file => file.replace(/\.\w+$/, '')));
  return [...paths].map(path => {
    const parts = list(`sounds/${dirname(path)}`, /\.(abc|sh)$/).map(file => join(dirname(path), file))
      .filter(file => file.replace(/\.\w+$/, '') === path);
    const texts = parts.map(file => readFileSync(join(resources, 'sounds', file), 'utf8'));
    return {
      path, kind: /\btune:/.test(texts.join()) ? 'music' : 'sound', source: `sounds/${parts[0]}`,
      from: () => digest(playing, ...texts),
      make: target => run(process.execPath,
        [join(tools, 'play-sound.mjs'), join(out, '.play-notes'), join(resources, 'sounds', path), `${target}.ogg`]),
    };
  });
}

function fonts() {
  const packages = readTools('package-lock.json');
  return Object.entries(JSON.parse(readFileSync(join(resources, 'fonts.json')))).map(([path, file]) => ({
    path, kind: 'font', source: 'fonts.json', from: () => digest(packages, file),
    make: target => place(`${target}.ttf`, unfinished => copyFileSync(join(tools, 'node_modules', file), unfinished)),
  }));
}

// A text is a JSON file, or a script whose default function returns the object to write. If the script exports the name
// of a folder as "pictures", the function gets the names, sizes, fingerprints and tap masks of the pictures there.
function texts() {
  return Promise.all(list('data', /\.(json|mjs)$/).map(async file => {
    const source = join(resources, 'data', file);
    const text = { path: file.replace(/\.\w+$/, ''), kind: 'text', source: `data/${file}` };
    const content = readFileSync(source, 'utf8');
    const write = (target, written) => place(`${target}.json`, unfinished => writeFileSync(unfinished, written));
    if (file.endsWith('.json')) return { ...text, from: () => digest(content), make: target => write(target, content) };

    const script = await import(pathToFileURL(source));
    const used = () => !script.pictures ? [] : list(`pictures/${script.pictures}`, /\.svg$/).sort().map(picture => {
      const id = picture.slice(0, -4), path = `${script.pictures}/${id}`;
      const [width, height] = size(path);
      return { id, width, height, fingerprint: look(path), mask: () => draw(path, '--mask') };
    });
    return {
      ...text, from: () => digest(content, ...used().flatMap(({ id, fingerprint }) => [id, fingerprint])),
      make: async target => {
        const written = await script.default(used());
        const missing = written.scene?.find(name => name !== 'tip-jar' && !written.assets.some(({ id }) => id === name));
        if (missing) throw new Error(`there is no picture ${script.pictures}/${missing}`);
        write(target, `${JSON.stringify(written, null, 2)}\n`);
      },
    };
  }));
}

const manifest = join(out, 'manifest.tsv');
const header = 'path\tkind\twidth\theight\tseconds\tfrom';
let rows = [];
try {
  rows = readFileSync(manifest, 'utf8').trimEnd().split('\n').slice(1).map(line => line.split('\t'));
} catch {} // no manifest before the first build
const made = new Map(rows.map(row => [row[0], row]));
const save = () => place(manifest, unfinished =>
  writeFileSync(unfinished, [header, ...[...made.keys()].sort().map(path => made.get(path).join('\t')), ''].join('\n')));

// Errors of the system, such as a full disk, have a code: their message is enough, without a stack trace.
process.on('uncaughtException', error => {
  console.error(error.code ? error.message : error);
  process.exit(1);
});

const failures = new Set();

function fail(resource, error) {
  const failure = `resources/${error.source ?? resource.source}: ${error.message}`;
  // Several pictures can fail because they use the same part.
  if (!failures.has(failure)) console.error(failure);
  failures.add(failure);
  process.exitCode = 1;
}

const all = [...sounds(), ...pictures(), ...fonts(), ...await texts()];
const present = new Set(readdirSync(out, { recursive: true }));
const waiting = all.filter(resource => {
  try {
    resource.from = resource.from();
  } catch (error) {
    fail(resource, error);
    return false;
  }
  return made.get(resource.path)?.at(-1) !== resource.from
    || !endings[resource.kind].every(ending => present.has(resource.path + ending));
});

const wanted = new Set(all.map(resource => resource.path));
const gone = [...made.values()].filter(([path]) => !wanted.has(path));
for (const [path, kind] of gone) {
  for (const ending of endings[kind]) rmSync(join(out, path + ending), { force: true });
  made.delete(path);
}

if (waiting.length + gone.length) {
  const began = Date.now(), count = waiting.length;
  console.log(`Making ${count} pictures, sounds and texts …`);
  const saving = setInterval(() => {
    save(); // so that the next build continues after an interrupted one
    process.stdout.write(`${count - waiting.length} of ${count}\r`);
  }, 1000);
  await Promise.all(Array.from({ length: availableParallelism() }, async () => {
    for (let resource; resource = waiting.shift();) {
      const { path, kind, from, make } = resource, target = join(out, path);
      try {
        mkdirSync(dirname(target), { recursive: true });
        const figures = (await make(target) ?? '').toString().trim();
        const [width, height, seconds] = kind === 'texture' ? figures.split('\t') : ['', '', figures];
        made.set(path, [path, kind, width, height, seconds ?? '', from]);
      } catch (error) {
        made.delete(path);
        fail(resource, error);
        waiting.length = 0; // stops: the others would probably fail for the same reason
      }
    }
  }));
  clearInterval(saving);
  save();
  if (!process.exitCode) console.log(`Made in ${Math.round((Date.now() - began) / 1000)} s.`);
}
