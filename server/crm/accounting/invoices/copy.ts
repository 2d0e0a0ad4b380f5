import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Only accepted quotations can be invoiced.': [
    'فقط پیش‌فاکتورهای پذیرفته‌شده را می‌توان فاکتور کرد.',
    'Yalnızca kabul edilmiş teklifler faturalanabilir.',
  ],
  'So much is not left to invoice: {0}': [
    'این مقدار برای فاکتور نمانده است: {0}',
    'Faturalanacak bu kadar kalmadı: {0}',
  ],
  'Choose what is to be invoiced, each item once.': [
    'انتخاب کنید چه چیزی فاکتور شود، هر قلم یک بار.',
    'Neyin faturalanacağını seçin; her kalem yalnızca bir kez seçilebilir.',
  ],
  'The source of this account has changed. First review on the page of the customer whether it is still theirs.': [
    'این حساب تغییر کرده است. ابتدا در صفحهٔ مشتری ببینید هنوز حساب اوست.',
    'Bu hesabın muhasebe bağlantısı değişti. Önce müşterinin sayfasında hesabın hâlâ ona ait olup olmadığına bakın.',
  ],
  'These items do not come to more than what is to be taken back of earlier invoices. Choose more of them.': [
    'این اقلام از آنچه باید از فاکتورهای پیشین کم شود بیشتر نیست. مقدار بیشتری انتخاب کنید.',
    'Seçtikleriniz, önceki faturalardan düşülecek tutardan az. Daha fazlasını seçin.',
  ],
  'Only a tax is left to invoice of these items: choose the one that the customer has accepted.': [
    'از این اقلام فقط مالیات برای فاکتور مانده است: همان را انتخاب کنید که مشتری پذیرفته است.',
    'Bu kalemlerden faturalanacak yalnızca vergi kaldı: müşterinin kabul ettiği vergiyi seçin.',
  ],
  '{0}: higher price': ['{0}: افزایش قیمت', '{0}: fiyat artışı'],
  '{0}: lower price': ['{0}: کاهش قیمت', '{0}: fiyat indirimi'],
  '{0}: taken back': ['{0}: برگشت', '{0}: geri alındı'],
  '{0}: taken back too much': ['{0}: برگشت بیش از اندازه', '{0}: fazla geri alınan'],
  '{0}: rounding': ['{0}: گرد کردن', '{0}: yuvarlama'],
  'A draft invoice was cancelled': ['یک پیش‌نویس فاکتور لغو شد', 'Bir fatura taslağı iptal edildi'],
  'What is agreed has changed before it was made. See what is left to invoice: {0}': [
    'پیش از ساخته شدن آن، توافق عوض شد. ببینید چه چیزی برای فاکتور مانده است: {0}',
    'Oluşturulmadan önce anlaşma değişti. Faturalanacak ne kaldığına bakın: {0}',
  ],
  'This draft is on its way already.': ['این پیش‌نویس هم‌اکنون در راه است.', 'Bu taslak zaten gönderiliyor.'],
})
