// Generates the notification tones in src/assets/tones. After changing a tone, run `node scripts/make-tones.mjs`.
import { execSync } from 'node:child_process'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'

const RATE = 44_100

/** An instrument has partials, each [multiple of the pitch, loudness], and its attack and decay times in seconds. */
const bell = {
  partials: [
    [1, 1],
    [2, 0.35],
    [3.01, 0.12],
    [4.2, 0.05],
  ],
  attack: 0.004,
  decay: 0.22,
}
const glass = {
  partials: [
    [1, 1],
    [2.76, 0.15],
    [5.4, 0.04],
  ],
  attack: 0.003,
  decay: 0.16,
}
const wood = {
  partials: [
    [1, 1],
    [3.9, 0.3],
    [9.2, 0.06],
  ],
  attack: 0.002,
  decay: 0.05,
}
const piano = {
  partials: [
    [1, 1],
    [2, 0.5],
    [3, 0.28],
    [4, 0.14],
    [5, 0.07],
  ],
  attack: 0.005,
  decay: 0.2,
}
const pad = {
  partials: [
    [1, 1],
    [1.005, 0.7],
    [2, 0.2],
  ],
  attack: 0.16,
  decay: 0.26,
}
const flute = {
  partials: [
    [1, 1],
    [2, 0.15],
    [3, 0.08],
  ],
  attack: 0.04,
  decay: 0.11,
}
const reed = {
  partials: [
    [1, 1],
    [1.008, 0.6],
    [3, 0.33],
    [5, 0.2],
    [7, 0.1],
  ],
  attack: 0.01,
  decay: 0.1,
}
const blip = {
  partials: [
    [1, 1],
    [2, 0.1],
  ],
  attack: 0.006,
  decay: 0.045,
}
/** `slide`: the pitch starts lower by this fraction and slides up. */
const bubble = { partials: [[1, 1]], attack: 0.002, decay: 0.03, slide: 0.5 }

/** Each tone has an instrument, its notes as MIDI numbers, and the seconds from one note to the next. */
const tones = {
  note: [bell, [84], 0],
  aurora: [pad, [69, 76, 81, 85], 0.14],
  bamboo: [wood, [72, 67, 74], 0.12],
  chord: [piano, [65, 69, 72, 76], 0.012],
  circles: [glass, [81, 85, 88, 85, 81], 0.1],
  complete: [bell, [72, 79, 84], 0.11],
  hello: [flute, [79, 76], 0.2],
  input: [blip, [83, 90], 0.08],
  keys: [piano, [74, 78, 76, 81], 0.13],
  popcorn: [bubble, [79, 86, 76, 83, 88], 0.075],
  pulse: [blip, [69, 69, 69], 0.17],
  synth: [reed, [62, 69, 74, 78], 0.085],
}

function synthesise([{ partials, attack, decay, slide = 0 }, notes, step]) {
  const ring = attack + decay * 6
  const wave = new Float32Array(Math.ceil((step * notes.length + ring) * RATE))
  notes.forEach((note, index) => {
    const hertz = 440 * 2 ** ((note - 69) / 12)
    const start = Math.round(index * step * RATE)
    let phase = 0
    for (let sample = 0; sample < ring * RATE - 1; sample++) {
      const time = sample / RATE
      phase += (2 * Math.PI * hertz * (1 - slide * Math.exp(-time / 0.012))) / RATE
      const swell = Math.min(1, time / attack)
      const age = Math.max(0, time - attack) / decay
      // Higher partials fade sooner, as with real instruments.
      for (const [multiple, loudness] of partials)
        wave[start + sample] += swell * loudness * Math.exp(-age * Math.sqrt(multiple)) * Math.sin(phase * multiple)
    }
  })
  const peak = wave.reduce((most, value) => Math.max(most, Math.abs(value)), 0)
  return Int16Array.from(wave, (value) => (value / peak) * 0.8 * 32_767)
}

// The tones must be MP3 files: the server's push messages name a tone as `note.mp3`, and iOS looks for that file. Apple
// documents only WAV, AIFF and CAF for notification sounds, but MP3 is reported to work too. Another format with the
// ending .mp3 would be riskier, because Apple's players choose the decoder by the ending.
// The encoder is installed here and isn't in package.json, because nothing else needs it.
const temp = mkdtempSync(join(tmpdir(), 'quillory-tones-'))
execSync(`npm install --prefix "${temp}" --ignore-scripts --silent @breezystack/lamejs@1.2.7`)
const { Mp3Encoder } = await import(pathToFileURL(join(temp, 'node_modules/@breezystack/lamejs/dist/lamejs.js')).href)
rmSync(temp, { recursive: true })

for (const [name, tone] of Object.entries(tones)) {
  const encoder = new Mp3Encoder(1, RATE, 64)
  const frames = [encoder.encodeBuffer(synthesise(tone)), encoder.flush()].map((part) => Buffer.from(part))
  writeFileSync(new URL(`../src/assets/tones/${name}.mp3`, import.meta.url), Buffer.concat(frames))
}
