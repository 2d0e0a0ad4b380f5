import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Another file is being read in this workspace. Please wait for its end.': [
    'فایل دیگری در این ورکاسپیس خوانده می‌شود. لطفاً تا پایان آن صبر کنید.',
    'Bu çalışma alanında başka bir dosya okunuyor. Lütfen bitmesini bekleyin.',
  ],
  'Products are imported by those who manage the CRM.': [
    'محصولات را کسانی وارد می‌کنند که مدیریت مشتریان را اداره می‌کنند.',
    'Ürünleri CRM’i yönetenler içe aktarır.',
  ],
  'This file is still being read. All its rows can be accepted once they are there.': [
    'این فایل هنوز خوانده می‌شود. وقتی همهٔ ردیف‌ها آمدند می‌توان همه را پذیرفت.',
    'Bu dosya hâlâ okunuyor. Tüm satırları geldiklerinde kabul edilebilir.',
  ],
  'This import was cancelled.': ['این ورود لغو شده است.', 'Bu içe aktarma iptal edildi.'],
  'Rows of this file are being accepted already.': [
    'ردیف‌های این فایل هم‌اکنون در حال پذیرش‌اند.',
    'Bu dosyanın satırları zaten kabul ediliyor.',
  ],
  'Correct this row first, or skip it.': [
    'نخست این ردیف را اصلاح کنید یا از آن بگذرید.',
    'Önce bu satırı düzeltin ya da atlayın.',
  ],
  'This source ID belongs to “{0}” already. Link the row to them, or skip it.': [
    'این شناسهٔ منبع از پیش به «{0}» تعلق دارد. ردیف را به آن پیوند دهید یا از آن بگذرید.',
    'Bu kaynak kimliği zaten “{0}” müşterisine ait. Satırı ona bağlayın ya da atlayın.',
  ],
  '“{0}” has this ID in the same file. Enter another one.': [
    '«{0}» در همین فایل این شناسه را دارد. شناسهٔ دیگری وارد کنید.',
    'Aynı dosyada bu kimlik “{0}” satırında var. Başka bir kimlik girin.',
  ],
  'The customer with this source ID was erased. This row can only be skipped.': [
    'مشتری دارای این شناسهٔ منبع پاک شده است. از این ردیف فقط می‌توان گذشت.',
    'Bu kaynak kimliğine sahip müşteri silindi. Bu satır yalnızca atlanabilir.',
  ],
  'First import or link this customer ID in the same source: {0}': [
    'نخست این شناسهٔ مشتری را در همین منبع وارد کنید یا پیوند دهید: {0}',
    'Önce bu müşteri kimliğini aynı kaynakta içe aktarın ya da bağlayın: {0}',
  ],
  'This customer is archived. Restore it before importing history.': [
    'این مشتری بایگانی شده است. پیش از ورود تاریخچه، آن را بازیابی کنید.',
    'Bu müşteri arşivde. Geçmişi içe aktarmadan önce geri yükleyin.',
  ],
  '“{0}” belongs to {1}. Whoever manages the CRM can decide this row.': [
    '«{0}» متعلق به {1} است. کسی که مدیریت مشتریان را اداره می‌کند می‌تواند دربارهٔ این ردیف تصمیم بگیرد.',
    '“{0}” şu kişiye ait: {1}. Bu satıra CRM’i yöneten biri karar verebilir.',
  ],
  'This can not be decided for such a row.': [
    'برای چنین ردیفی نمی‌توان این تصمیم را گرفت.',
    'Böyle bir satır için bu karar verilemez.',
  ],
  'All rows of {0} can be reviewed': [
    'همهٔ ردیف‌های {0} آمادهٔ بازبینی است',
    '{0} dosyasının tüm satırları incelenebilir',
  ],
  '{0} could not be read': ['خواندن {0} انجام نشد', '{0} okunamadı'],
  'The rows of {0} were accepted': ['ردیف‌های {0} پذیرفته شد', '{0} satırları kabul edildi'],
  'Accepted: {0}. Refused: {1}.': ['پذیرفته: {0}. ردشده: {1}.', 'Kabul edilen: {0}. Reddedilen: {1}.'],
})
