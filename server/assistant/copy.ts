import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'No model is set up for the assistant.': [
    'هیچ مدلی برای دستیار تنظیم نشده است.',
    'Asistan için bir model ayarlanmadı.',
  ],
  'The assistant did not answer. Try again.': [
    'دستیار پاسخ نداد. دوباره امتحان کنید.',
    'Asistan yanıt vermedi. Yeniden deneyin.',
  ],
})
