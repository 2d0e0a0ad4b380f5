import { expect, test } from 'vitest'
import { readMoment } from '#common/clips/notes/readMoment.ts'
import { chaptersFromTranscript, extractiveSummary, readTranscriptLine } from '#common/clips/notes/transcript.ts'

test('a line leads to its moment if it names one', () => {
  expect(readTranscriptLine('[1:05] Then we press Save.')).toEqual({ seconds: 65, text: 'Then we press Save.' })
  expect(readTranscriptLine('1:02:05 The end')).toEqual({ seconds: 3725, text: 'The end' })
  expect(readTranscriptLine('[۱:۰۵] بعد ذخیره می‌کنیم')).toEqual({ seconds: 65, text: 'بعد ذخیره می‌کنیم' })
  expect(readTranscriptLine('At 1:05 we begin')).toEqual({ text: 'At 1:05 we begin' })
})

test('without a model, chapters begin at even distances and are named by what is said', () => {
  const sentences = Array.from({ length: 10 }, (_, at) => `Sentence ${at + 1} is here.`).join(' ')
  expect(chaptersFromTranscript(sentences, 120).map(({ title, start_seconds }) => [start_seconds, title])).toEqual([
    [0, 'Sentence 1 is here.'],
    [30, 'Sentence 3 is here.'],
    [60, 'Sentence 6 is here.'],
    [90, 'Sentence 8 is here.'],
  ])
  expect(chaptersFromTranscript('[0:00] First of two\n\nSecond', 90)).toEqual([
    { title: 'First of two', start_seconds: 0 },
  ])
})

test('without a model, a summary is made of its longer sentences', () => {
  const long = 'This sentence has more than twenty characters in it.'
  expect(extractiveSummary(`Yes. ${long}\nNo.`)).toBe(long)
  expect(extractiveSummary('So. '.repeat(500))).toHaveLength(800)
})

test('what is written without spaces gives short chapters and summaries too', () => {
  const text = '我们在这里说话'.repeat(10_000)
  expect(chaptersFromTranscript(text, 90)[0]!.title.length).toBeLessThan(200)
  expect(extractiveSummary(text).length).toBeLessThan(3000)
})

test.each([
  ['65', 65],
  ['1:05', 65],
  ['۱:۰۵', 65],
  ['1:00:01', 3601],
  ['soon', undefined],
  ['1:2:3:4', undefined],
])('“%s” is the moment %s', (typed, seconds) => {
  expect(readMoment(typed)).toBe(seconds)
})
