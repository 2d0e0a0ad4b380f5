import { expect, test } from 'vitest'
import { excerptAround, markWords } from '#common/core/markWords.ts'

test.each([
  ['Check the Night fares', 'night', 'Check the [Night] fares'],
  ['Les Misérables', 'serab mis', 'Les [Misérab]les'],
  ['کتاب‌های قدیمی', 'كتاب هاي', '[کتاب‌های] قدیمی'],
  ['Catch ۲۲ at last', 'at 22', 'Catch [۲۲] [at] last'],
  ['Smile 🙂 again', 'gain', 'Smile 🙂 a[gain]'],
  ['Some ice-cream, please', 'icecream', 'Some [ice-cream], please'],
  ['The follow-up', 'followup', 'The [follow-up]'],
  ['Nothing', '%', 'Nothing'],
  ['', 'word', ''],
])('in "%s" the search for "%s" marks "%s"', (text, search, expected) => {
  const marked = markWords(text, search).map(part => (part.isMatch ? `[${part.text}]` : part.text))
  expect(marked.join('')).toBe(expected)
})

test('an excerpt begins a little before the word, and ends between words', () => {
  const text = `${'One two three four. '.repeat(20)}Then the harbour freezes.\n${'Five six seven. '.repeat(20)}`
  expect(excerptAround(text, 'harbor')).toBeUndefined()
  expect(excerptAround(text, 'harbour', 60)).toBe('…four. Then the harbour freezes. Five six seven. Five six…')
  expect(excerptAround('The harbour freezes.', 'free')).toBe('The harbour freezes.')
  for (let words = 40; words < 400; words += 9) {
    const long = `${'One two. '.repeat(words)}Then the harbour freezes. ${'Three four. '.repeat(500)}`
    expect(excerptAround(long, 'arbour', 60)).toBe('…One two. Then the harbour freezes. Three four. Three four.…')
  }
})
