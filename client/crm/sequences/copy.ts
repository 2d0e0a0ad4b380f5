import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Review each original Lead before enrolling. Replies, conversion, disqualification, pause and changed consent stop the remaining steps.':
    [
      'سرنخ را انتخاب کنید تا گام‌به‌گام پیگیری شود. اگر مشتری پاسخ دهد، رضایتش را پس بگیرد یا سرنخ تبدیل یا رد شود، بقیهٔ گام‌ها انجام نمی‌شود.',
      'Adayı takibe ekleyin. Yanıt verirse, fırsata dönüşürse, elenirse veya artık mesaj istemezse kalan adımlar yapılmaz.',
    ],
  'New sequence': ['زنجیرهٔ جدید', 'Yeni takip'],
  'No sequences yet': ['هنوز زنجیره‌ای نیست', 'Henüz otomatik takip yok'],
  'A sequence follows up a lead step by step, with tasks, emails and text messages.': [
    'زنجیره یک سرنخ را گام‌به‌گام با تسک، ایمیل و پیامک پیگیری می‌کند.',
    'Otomatik takip, bir adaya sırayla görev, e-posta ve SMS ile döner.',
  ],
  'Original Lead': ['سرنخ', 'Aday'],
  'Search original Leads': ['جستجوی سرنخ‌ها', 'Aday ara'],
  'Choose a Lead': ['انتخاب سرنخ', 'Aday seçin'],
  Sequences: ['زنجیره‌ها', 'Otomatik takipler'],
  Sequence: ['زنجیره', 'Otomatik takip'],
  'Choose a sequence': ['انتخاب زنجیره', 'Takip seçin'],
  Enrol: ['شروع پیگیری', 'Takibe ekle'],
  'Enrol this lead': ['شروع پیگیری این سرنخ', 'Bu adayı takibe ekle'],
  'In no sequence yet.': ['هنوز در زنجیره‌ای نیست.', 'Henüz otomatik takipte değil.'],
  'There is no sequence that you can use.': ['هنوز زنجیره‌ای برای شما نیست.', 'Kullanabileceğiniz bir takip yok.'],
})
