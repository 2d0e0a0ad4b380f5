import { usualCurrencies } from '#common/core/currencies.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'
import { foldLetters, wordsOf } from '#common/core/words.ts'

/** Heads and names are compared without what people write differently. */
export const foldHead = (text: string) => foldLetters(text).replaceAll(/[\s_.:-]+/g, '')

const toman = ['toman', 'تومان', 'تومن', 'tümen'].map(foldHead)
export const isToman = (word: string) => toman.includes(foldHead(word))
/** As people write them in lists of prices. */
const currencyWords = {
  TRY: ['TL', '₺', 'lira', 'lirası', 'Türk lirası', 'لیر'],
  USD: ['$', 'US$', 'dollar', 'dolar', 'دلار'],
  EUR: ['€', 'euro', 'avro', 'یورو'],
  GBP: ['£'],
  IRR: ['rial', 'ریال', 'riyal', '﷼'],
}
const currencies = new Map([
  ...Intl.supportedValuesOf('currency').map(code => [foldHead(code), code] as const),
  ...Object.entries(currencyWords).flatMap(([code, words]) => words.map(word => [foldHead(word), code] as const)),
])
/** The currency of this name, code or sign. */
export const readCurrency = (text: string) => (isToman(text) ? 'IRR' : currencies.get(foldHead(text)))

const usualWords = new Set([...usualCurrencies, ...Object.values(currencyWords).flat()].map(foldHead))
const isCurrency = (word: string) => isToman(word) || usualWords.has(foldHead(word))

const factors = new Map(
  Object.entries({
    1_000: ['k', '000', 'thousand', 'thousands', 'tsd', 'tausend', 'هزار', 'bin'],
    1_000_000: ['mn', 'mio', 'mln', 'million', 'millions', 'millionen', 'میلیون', 'milyon'],
    1_000_000_000: ['bn', 'mrd', 'billion', 'billions', 'milliarden', 'میلیارد', 'milyar'],
  }).flatMap(([factor, words]) => words.map(word => [foldHead(word), Number(factor)] as const)),
)
/** What changes nothing of them: "in thousands of USD", "به تومان", "TL cinsinden", and that no tax is in a price, as in ours. */
const plain = new Set(
  wordsOf('in of net excl excluding without vat tax به خالص بدون مالیات türk cinsinden kdv hariç').map(foldHead),
)

/** "(1.000 TL)". A price from 1000 on, or for 1000 pieces, is counted singly. Looks for the 1 first: else it looks back from each space. */
const thousand = /(?=1)(?<=[([]\s*|(?<!\p{L})in\s+)1(?:[.,٬]?000)+(?=\s*([\p{L}\p{Sc}]+))/giu
/** "T€", "TEUR", "$k". */
const besideSign = /(?<!\p{L})[tk](?=\p{Sc}|eur(?!\p{L}))|(?<=\p{Sc})k(?!\p{L})/giu

const wordsOfHead = (head: string) =>
  toLatinDigits(head)
    .replaceAll(thousand, (found, word: string) => (isCurrency(word) ? found.slice(1).replaceAll(/\D/g, ' ') : found))
    .replaceAll(besideSign, ' k ')
    .split(/[\s/|()[\]:،,;'’"-]+/)
    .filter(Boolean)

/** What a head says of the numbers below it: "Price (USD, thousands)". */
export interface CountedIn {
  /** Tomans are one here. */
  currency?: string
  /** By what they are multiplied. */
  factor: number
}
export function countedIn(head: string): CountedIn {
  const words = wordsOfHead(head)
  const currency = words.find(isCurrency)
  return {
    currency: currency && (isToman(currency) ? 'TOMAN' : readCurrency(currency)),
    // A column of bins begins with that word too.
    factor: words
      .slice(isCurrency(words[1] ?? '') ? 0 : 1)
      .reduce((all, word) => all * (factors.get(foldHead(word)) ?? 1), 1),
  }
}

/** Whether a head has one of these names, and says no more than in what its numbers are counted. */
export function isHeadOfNumbers(head: string, names: readonly string[]) {
  const words = wordsOfHead(head)
  return words.some((_, at) => {
    const rest = words.slice(at + 1)
    return (
      names.includes(foldHead(words.slice(0, at + 1).join(''))) &&
      rest.every(word => isCurrency(word) || factors.has(foldHead(word)) || plain.has(foldHead(word))) &&
      rest.filter(isCurrency).length < 2
    )
  })
}

/** A number with what stands around it: "$ 12.50", "12 bin TL", "5 kg". */
interface CountedNumber {
  number: string
  factor: number
  /** Its currency or unit. */
  word?: string
}
/** Nothing if that contradicts itself, or nobody knows what it is. */
export function splitNumber(text: string): CountedNumber | undefined {
  const [, before, number = text, ...behind] =
    /^([\p{L}\p{Sc}]*)\s*(\p{Nd}|[^\p{L}\p{Sc}\s].*\p{Nd})(?:\s*(\p{L}+)(?!\p{L}))?\s*([\p{L}\p{Sc}]*)$/u.exec(text) ??
    []
  const factor = factors.get(foldHead(behind[0] ?? ''))
  const [word, ...others] = [before, ...(factor ? behind.slice(1) : behind)].flatMap(each => each || [])
  const isTold = others.every(other => readCurrency(other) && readCurrency(other) === readCurrency(word!))
  // Millions and billions for some, and thousands or metres for others.
  return isTold && !/^[MB]$/.test(word ?? '') ? { number, factor: factor ?? 1, word } : undefined
}
