import { expect, test } from 'vitest'
import { createTurnCutter, type Phrase } from '#client/meetings/transcripts/capture/createTurnCutter.ts'

const RATE = 16_000
const BLOCK = 128

/** Somebody who speaks and is quiet by turns, so many seconds each. Answers what was cut, in seconds. */
function speak(seconds: [isSpeech: boolean, seconds: number][], speaking = new Set<object>()) {
  const phrases: Phrase[] = []
  const cutter = createTurnCutter(RATE, speaking, phrase => phrases.push(phrase))
  let frame = 0
  for (const [isSpeech, length] of seconds)
    for (let block = 0; block < Math.round((length * RATE) / BLOCK); block++) {
      const sound = new Float32Array(BLOCK).fill(isSpeech ? 0.1 : 0.0001)
      cutter.take(sound, frame)
      frame += BLOCK
    }
  const cut = () =>
    phrases.map(({ start, pcm }) => [start, start + pcm.byteLength / 2 / RATE].map(at => +at.toFixed(2)))
  return { cutter, cut }
}

test.each<[string, [boolean, number][], number[][]]>([
  ['silence is nothing', [[false, 5]], []],
  [
    'neither is a click',
    [
      [false, 1],
      [true, 0.04],
      [false, 2],
    ],
    [],
  ],
  [
    'a word comes with the moment before it',
    [
      [false, 1],
      [true, 0.08],
      [false, 1.5],
    ],
    [[0.78, 2.38]],
  ],
  [
    'a short pause is a part of what somebody says',
    [
      [false, 1],
      [true, 1],
      [false, 1],
      [true, 1],
      [false, 2],
    ],
    [[0.78, 5.3]],
  ],
  [
    'whoever speaks for long is cut at a shorter pause',
    [
      [false, 1],
      [true, 17],
      [false, 0.6],
      [true, 1],
      [false, 2],
    ],
    [
      [0.78, 18.55],
      [18.55, 20.9],
    ],
  ],
  [
    'or where they have taken a breath',
    [
      [false, 1],
      [true, 18.5],
      [false, 0.1],
      [true, 6],
      [false, 2],
    ],
    [
      [0.78, 19.6],
      [19.6, 26.9],
    ],
  ],
  [
    'or anywhere',
    [
      [false, 1],
      [true, 24],
      [false, 2],
    ],
    [
      [0.78, 24.78],
      [24.78, 26.3],
    ],
  ],
])('%s', (_, seconds, phrases) => {
  const cut = speak(seconds).cut()
  expect(cut).toHaveLength(phrases.length)
  for (const [at, [start, end]] of phrases.entries()) {
    expect(cut[at]![0]).toBeCloseTo(start!, 1)
    expect(cut[at]![1]).toBeCloseTo(end!, 1)
  }
})

test('whoever is interrupted has finished sooner, and the last words are not lost', () => {
  const somebodyElse = new Set<object>([{}])
  expect(
    speak(
      [
        [false, 1],
        [true, 1],
        [false, 0.3],
      ],
      somebodyElse,
    ).cut(),
  ).toHaveLength(1)
  const { cutter, cut } = speak([
    [false, 1],
    [true, 1],
  ])
  expect(cut()).toEqual([])
  cutter.stop()
  expect(cut()).toHaveLength(1)
})
