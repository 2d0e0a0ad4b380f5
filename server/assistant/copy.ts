import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'The assistant can not do this any more.': [
    'دستیار دیگر نمی‌تواند این کار را انجام دهد.',
    'Asistan bunu artık yapamıyor.',
  ],
  'No model is set up for the assistant.': [
    'هیچ مدلی برای دستیار تنظیم نشده است.',
    'Asistan için bir model ayarlanmadı.',
  ],
  'The assistant did not answer. Try again.': [
    'دستیار پاسخ نداد. دوباره امتحان کنید.',
    'Asistan yanıt vermedi. Yeniden deneyin.',
  ],
})
