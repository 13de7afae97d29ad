// play-sound.mjs PLAYER SOURCE OUT.ogg: renders SOURCE.abc with PLAYER (the program of play-notes.cpp), and SOURCE.sh
// with SoX and kit.sh. Mixes them if both exist. Prints the length in seconds.
// A comment in the source has the settings: "tune: swing=0.6" or "sound: loudness=-20 length=6 loop".
import { execFile } from 'node:child_process';
import { existsSync, mkdtempSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

const kit = fileURLToPath(new URL('../resources/sounds/kit.sh', import.meta.url));
const [player, base, out] = process.argv.slice(2);
const rate = 44100;
const font = process.env.SOUND_FONT ?? '/usr/share/sounds/sf2/FluidR3_GM.sf2';
const leadIn = 0.2; // seconds before the first beat, for notes that start early
const ringOut = 5; // seconds after the last event, for notes that still sound

function run(program, args, input) {
  return new Promise((done, failed) => {
    const child = execFile(program, args, { encoding: 'buffer', maxBuffer: 2 ** 30 }, (error, output, complaint) => {
      const failure = error || complaint.includes('FAIL'); // on a full disk, SoX prints FAIL but reports success
      failure ? failed(new Error(`${program}: ${complaint.toString() || error.message}`)) : done(output);
    });
    child.stdin.on('error', () => {});
    child.stdin.end(input && Buffer.from(input.buffer, input.byteOffset, input.byteLength));
  });
}

// Returns the events of a MIDI file in order, each as { tick, data }.
function readMidi(file) {
  const events = [];
  for (let at = 14; at < file.length;) {
    const end = at + 8 + file.readUInt32BE(at + 4);
    const number = () => {
      let value = 0;
      while (file[at] & 128) value = value * 128 + (file[at++] & 127);
      return value * 128 + file[at++];
    };
    let tick = 0, status;
    for (at += 8; at < end;) {
      tick += number();
      if (file[at] & 128) status = file[at++];
      const kind = status === 0xff ? [file[at++]] : [];
      const size = status === 0xff ? number() : status >> 5 === 6 ? 1 : 2;
      events.push({ tick, data: [status, ...kind, ...file.subarray(at, at += size)] });
    }
  }
  return events.sort((a, b) => a.tick - b.tick);
}

// Returns a MIDI file of events { time, data }, with 10,000 ticks a second.
function writeMidi(events) {
  const number = value => value < 128 ? [value] : [...number(value >> 7).map(group => group | 128), value & 127];
  let last = 0;
  const body = events.flatMap(({ time, data }) => {
    const wait = Math.round(time * 10000) - last;
    last += wait;
    return [...number(wait), ...data];
  });
  const file = Buffer.from([...Buffer.from('MThd\0\0\0\x06\0\0\0\x01\x13\x88MTrk\0\0\0\0', 'latin1'), ...body]);
  file.writeUInt32BE(body.length, 18);
  return file;
}

// Wind instruments and strings (by MIDI program) sound late, so their notes start earlier by these seconds. Their notes
// also swell and fade.
const singers = { 21: 0.05, 23: 0.02, 42: 0.12, 49: 0.14, 66: 0.02, 70: 0.05, 71: 0.04, 73: 0.07, 77: 0.05, 79: 0.02 };

// Makes the exact notes of abc2midi sound as if people played them: off-beats swing, loudness and timing vary a little.
function perform(file, swing) {
  const beat = file.readUInt16BE(12);
  let seed = 1;
  const sway = () => (seed = seed * 48271 % 2147483647) / 1073741823.5 - 1;
  const program = {}, pedal = {}, began = {}, events = [];
  let tempo = 500000, tempoTick = 0, tempoTime = 0, bar = beat * 4, end = 0;
  const seconds = tick => tempoTime + (tick - tempoTick) * tempo / 1e6 / beat;
  const add = (time, order, ...data) => events.push({ time, order, data });

  for (const { tick, data } of readMidi(file)) {
    const [status, key, value] = data;
    const kind = status >> 4, channel = status & 15, sings = singers[program[channel]];
    const part = tick % beat / beat;
    const time = leadIn + seconds(tick + (2 * swing - 1) * Math.min(part, 1 - part) * beat) - (sings ?? 0);
    if (status === 0xff && key === 0x51) {
      [tempoTime, tempoTick, tempo] = [seconds(tick), tick, value << 16 | data[3] << 8 | data[4]];
    } else if (status === 0xff && key === 0x58) {
      bar = beat * 4 * value / 2 ** data[3];
    } else if (kind === 9 && value) {
      const rising = channel === 9 ? 0 : (key - 60) / 4; // higher notes are a little louder
      const loudness = (value + rising) * (1 + 0.06 * (sway() + sway()));
      add(time + 0.005 * sway(), 2, status, key, Math.round(Math.min(127, Math.max(1, loudness))));
      began[channel] = time;
      end = tick + 1;
    } else if (kind === 8 || kind === 9) {
      // With the sustain pedal down (controller 64), notes ring to the end of the bar.
      add((pedal[channel] ? leadIn + seconds(Math.ceil(tick / bar) * bar) : time) - 0.01, 0, ...data);
      for (let at = began[channel]; sings && at < time; at += 0.04) {
        const swell = Math.sin(Math.PI * ((at - began[channel]) / (time - began[channel])) ** 0.6);
        add(at, 1, 0xb0 | channel, 11, Math.round(98 + 29 * swell));
      }
    } else if (kind === 11 && key === 74) {
      // FluidSynth ignores controller 74 (brightness), so this sets the filter of the sound font instead.
      for (const control of [[99, 120], [98, 8], [6, value]]) add(seconds(tick), 1, status, ...control);
    } else if (kind === 11 && key === 64) {
      pedal[channel] = value >= 64;
    } else if (status < 0xf0) {
      if (kind === 12) program[channel] = key;
      add(seconds(tick), 1, ...data);
    }
  }
  events.sort((a, b) => a.time - b.time || a.order - b.order);
  add(events.at(-1).time + ringOut, 3, 0xff, 0x2f, 0);
  return { midi: writeMidi(events), length: seconds(Math.ceil(end / bar) * bar) };
}

async function play(source, work, swing) {
  if (!existsSync(font)) throw new Error(`no sound font at ${font}; SOUND_FONT can name another`);
  const [written, played, sound] = ['written.mid', 'played.mid', 'played.raw'].map(name => join(work, name));
  const remarks = (await run('abc2midi', [source, '-o', written, '-quiet'])).toString();
  if (/error/i.test(remarks)) throw new Error(remarks);
  const { midi, length } = perform(readFileSync(written), swing);
  writeFileSync(played, midi);
  await run(player, [font, played, sound]);
  return { sound: ['-t', 'f32', '-r', rate, '-c', '2', sound], early: leadIn, length };
}

async function synthesize(source, work) {
  await run('bash', ['-euc', '. "$0"; cd "$1"; . "$2"; mixdown', kit, work, source]);
  return { sound: [join(work, 'made.wav')], early: 0 };
}

const floats = ({ buffer, byteOffset, length }) => new Float32Array(buffer.slice(byteOffset, byteOffset + length));
const peak = samples => samples.reduce((most, value) => Math.max(most, Math.abs(value)), 0);

// Mixes the parts, with the first beat at leadIn. With a loopLength, the first beat is at 0: sound before it moves to
// the end of the loop, and sound after the end to the beginning.
function mix(parts, channels, loopLength) {
  const longest = Math.max(...parts.map(part => part.samples.length / channels));
  const frames = loopLength ? loopLength * rate : leadIn * rate + longest;
  const whole = new Float32Array(channels * Math.round(frames));
  for (const { samples, early } of parts) {
    const start = channels * Math.round(((loopLength ? 0 : leadIn) - early) * rate) + whole.length;
    samples.forEach((value, i) => whole[(start + i) % whole.length] += value);
  }
  return whole;
}

// Cuts a sound that plays once to the given length or, without one, to its audible part.
function trim(samples, length) {
  const faint = peak(samples) / 250;
  const from = length ? Math.round(leadIn * rate) : samples.findIndex(value => Math.abs(value) > faint / 4);
  const to = length ? from + Math.round(length * rate) : samples.findLastIndex(value => Math.abs(value) > faint);
  const fade = Math.min(0.05 * rate, (to - from) / 4);
  return Float32Array.from({ length: to - from }, (_, i) =>
    (samples[from + i] ?? 0) * Math.min(1, i / 40, (to - from - i) / fade));
}

// Returns the loudness in LUFS (ITU-R BS.1770): the gated mean of a tune, or the loudest 0.4 seconds of a sound.
const ear = 'biquad 1.530841 -2.650980 1.169079 1 -1.663655 0.712595 biquad 1 -2 1 1 -1.989170 0.989199'.split(' ');

async function loudness(samples, channels, tune) {
  const raw = ['-t', 'f32', '-r', rate, '-c', channels, '-'];
  const heard = floats(await run('sox', [...raw, ...raw, ...ear], samples));
  const tenths = [];
  heard.forEach((value, i) => {
    const tenth = Math.floor(i / (channels * rate / 10));
    tenths[tenth] = (tenths[tenth] ?? 0) + value * value / (rate / 10);
  });
  const blocks = tenths.map((_, i) => tenths.slice(i, i + 4).reduce((sum, value) => sum + value) / 4);
  const mean = values => values.reduce((sum, value) => sum + value) / values.length;
  const gate = mean(blocks) / 10;
  return 10 * Math.log10(tune ? mean(blocks.filter(value => value > gate)) : Math.max(...blocks)) - 0.691;
}

// Compresses peaks above half of full scale, so that none exceeds -1.5 dB.
const soften = value =>
  Math.abs(value) < 0.5 ? value : Math.sign(value) * (0.5 + 0.34 * Math.tanh((Math.abs(value) - 0.5) / 0.34));

async function render(source, out) {
  const sources = ['.abc', '.sh'].map(kind => source + kind).filter(existsSync);
  const text = sources.map(source => readFileSync(source, 'utf8')).join('');
  const [, kind, words] = /\b(tune|sound):(.*)/.exec(text) ?? [];
  if (!kind) throw new Error('no source with a comment "tune:" or "sound:"');
  const settings = Object.fromEntries(words.trim().split(/\s+/).map(word => word.split('=')));
  const tune = kind === 'tune', channels = tune ? 2 : 1;
  const work = mkdtempSync(join(tmpdir(), 'sound-'));
  try {
    const parts = await Promise.all(sources.map(source =>
      source.endsWith('.abc') ? play(source, work, Number(settings.swing ?? 0.5)) : synthesize(source, work)));
    for (const part of parts)
      part.samples = floats(await run('sox', [...part.sound, '-t', 'f32', '-c', channels, '-']));
    const length = tune ? parts[0].length : Number(settings.length ?? 0);
    const whole = tune || 'loop' in settings ? mix(parts, channels, length) : trim(mix(parts, channels), length);
    const headroom = 0.25 / peak(whole);
    const samples = whole.map(value => value * headroom);
    const gain = 10 ** (((settings.loudness ?? -16) - await loudness(samples, channels, tune)) / 20);
    await run('oggenc', ['-Q', '-r', '-B', '16', '-C', channels, '-R', rate, '-s', '1', '-q', '5', '-o', `${out}.new`, '-'],
      Int16Array.from(samples, value => Math.round(32767 * soften(value * gain))));
    renameSync(`${out}.new`, out);
    console.log((samples.length / channels / rate).toFixed(3));
  } finally {
    rmSync(work, { recursive: true });
  }
}

render(base, out).catch(error => {
  console.error(error.message);
  process.exitCode = 1;
});
