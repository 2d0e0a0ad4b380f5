import { expect, test } from 'vitest'
import { RequestError } from '#client/core/http/RequestError.ts'
import type { PreparedRequest } from '#client/core/http/sendByBrowser.ts'
import { defineCopy } from '#client/core/text/defineCopy.ts'
import { localizeUiError, requestErrorText } from '#client/core/text/localizeUiError.ts'

defineCopy({
  'There are too many pages.': ['صفحه‌ها بیش از اندازه زیادند.', 'Çok fazla sayfa var.'],
  'The file {0} has more than {1} pages.': ['پروندهٔ {0} بیش از {1} صفحه دارد.', '{0} dosyası {1} sayfadan uzun.'],
})

const config = {} as PreparedRequest
const refused = (data: unknown) => new RequestError('Request failed', 'ERR', config, { status: 409, data })
const taken = { message: 'This name is taken.', translations: ['این نام گرفته شده است.', 'Bu ad alınmış.'] }

test.for<[string, unknown, string]>([
  ['a refusal of the server', refused(taken), 'Bu ad alınmış.'],
  [
    'a refusal that the server translates only in general',
    refused({ message: 'There are too many pages.', translations: ['ورودی معتبر نیست.', 'Girdi geçerli değil.'] }),
    'Çok fazla sayfa var.',
  ],
  ['a refusal without words', refused('<html>'), 'Bir şeyler ters gitti. Lütfen tekrar deneyin.'],
  [
    'no answer',
    new RequestError('Network Error', 'ERR_NETWORK'),
    'Sunucuya ulaşılamıyor. Bağlantınızı kontrol edip tekrar deneyin.',
  ],
  [
    'a part of the page that did not arrive',
    new TypeError('Failed to fetch dynamically imported module: https://work.example/assets/a.js'),
    'Sunucuya ulaşılamıyor. Bağlantınızı kontrol edip tekrar deneyin.',
  ],
  [
    'a sentence with its values',
    new Error('The file plan.pdf has more than 20 pages.'),
    'plan.pdf dosyası 20 sayfadan uzun.',
  ],
  ['a message that nobody knows', 'Out of ink', 'Out of ink'],
  ['a programming error', new TypeError('x is undefined'), 'Bir şeyler ters gitti. Lütfen tekrar deneyin.'],
  ['a name for it', 'not-found', 'Bu öğe bulunamadı.'],
  ['no error', null, ''],
])('people read in their language of %s', ([, error, text]) => {
  expect(localizeUiError(error, 'tr')).toBe(text)
})

test('a screen can say better what has failed', () => {
  expect(requestErrorText(refused({}), 'en', 'Not saved.')).toBe('Not saved.')
  expect(requestErrorText(refused(taken), 'en', 'Not saved.')).toBe('This name is taken.')
})
