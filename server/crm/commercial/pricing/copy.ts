/*
 * Gives the wording of price books in Persian and Turkish, looked up by the English sentence.
 * Apart from the plain label, the sentences are those that `errors.ts` passes to `refusal`. A
 * sentence reworded there must be reworded here too, down to the curly quotation marks, or the two
 * no longer match.
 */
import { defineCopy } from '#server/core/text/defineCopy.ts'

/**
 * Persian comes first in each pair, then Turkish. Placeholders go by number and not by place, so a
 * translation may turn them round: the sentence about a customer who has a book already names
 * `{1}`, the currency, before `{0}` in both languages.
 */
export const textIn = defineCopy({
  'Price book': ['دفتر قیمت', 'Fiyat listesi'],
  'The price book “{0}” is archived.': ['دفتر قیمت «{0}» بایگانی شده است.', '“{0}” fiyat listesi arşivlendi.'],
  'The prices of “{0}” are not in {1}. Assign it beside the book of now.': [
    'قیمت‌های «{0}» به {1} نیست. آن را در کنار دفتر کنونی انتخاب کنید.',
    '“{0}” fiyatları {1} değil. Şimdiki listenin yanında bu listeyi de verin.',
  ],
  'This price book has {0} versions. Please make a new one.': [
    'این دفتر قیمت {0} نسخه دارد. لطفاً دفتر تازه‌ای بسازید.',
    'Bu fiyat listesinin {0} sürümü var. Lütfen yeni bir liste oluşturun.',
  ],
  'These are the prices of the last version.': ['این‌ها همان قیمت‌های نسخهٔ پیشین است.', 'Bunlar son sürümün fiyatları.'],
  'A version ends no earlier than it begins.': [
    'پایان یک نسخه پیش از آغاز آن نیست.',
    'Bir sürüm, başlamadan önce bitemez.',
  ],
  '“{0}” is archived, or counted in another unit. Take out its prices, or enter them again.': [
    '«{0}» بایگانی شده یا واحدش تغییر کرده است. قیمت‌هایش را بردارید یا دوباره وارد کنید.',
    '“{0}” arşivlendi ya da başka birimle sayılıyor. Fiyatlarını çıkarın veya yeniden girin.',
  ],
  '“{0}” from {1}: the quantity ends before it begins.': [
    '«{0}» از {1}: پایان مقدار پیش از آغاز آن است.',
    '“{0}”, {1} ve üzeri: miktar başlamadan bitiyor.',
  ],
  '“{0}” has two prices from {1} on.': [
    '«{0}» از {1} به بعد دو قیمت دارد.',
    '“{0}” için {1} ve üzerinde iki fiyat var.',
  ],
  '“{0}” can have {1} prices at most.': [
    '«{0}» حداکثر {1} قیمت می‌تواند داشته باشد.',
    '“{0}” için en fazla {1} fiyat olabilir.',
  ],
  'This customer has “{0}” for {1} already. Change that, or end it first.': [
    'این مشتری برای {1} دفتر «{0}» را دارد. همان را تغییر دهید یا نخست به آن پایان دهید.',
    'Bu müşterinin {1} için “{0}” listesi zaten var. Onu değiştirin ya da önce kaldırın.',
  ],
})
