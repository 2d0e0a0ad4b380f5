import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'The service does not let us in with this key.': [
    'سرویس با این کلید اجازهٔ ورود نمی‌دهد.',
    'Hizmet bu anahtarla girişe izin vermiyor.',
  ],
  'The service does not answer. Please try again later.': [
    'سرویس پاسخ نمی‌دهد. لطفاً بعداً دوباره امتحان کنید.',
    'Hizmet yanıt vermiyor. Lütfen daha sonra yeniden deneyin.',
  ],
  'Somebody has changed this at the service meanwhile.': [
    'در این میان کسی این را در سرویس تغییر داده است.',
    'Bu arada biri bunu hizmette değiştirdi.',
  ],
  'The service does not have this any more.': ['این دیگر در سرویس نیست.', 'Bu artık hizmette yok.'],
})
