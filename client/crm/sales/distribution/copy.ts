import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Answered: ['پاسخ داده شد', 'Yanıtlandı'],
  Due: ['مهلت', 'Son tarih'],
  'In turn': ['به نوبت', 'Sırayla'],
  'It is met once the lead is no longer new. Whoever has it hears if it is late.': [
    'وقتی سرنخ دیگر «جدید» نباشد، رعایت شده است. اگر دیر شود، مالک سرنخ باخبر می‌شود.',
    'Aday artık yeni olmadığında tutulmuş sayılır. Gecikirse adayın sahibi haber alır.',
  ],
  Late: ['دیرشده', 'Gecikti'],
  'Lead distribution and response deadlines': ['توزیع سرنخ‌ها و مهلت‌های پاسخ', 'Aday dağıtımı ve yanıt süreleri'],
  'New leads go to these colleagues in turn. Whoever has added one goes on reading it.': [
    'سرنخ‌های تازه به نوبت به این همکاران می‌رسند. هرکس سرنخی افزوده، همچنان آن را می‌خواند.',
    'Yeni adaylar sırayla bu iş arkadaşlarına gider. Adayı ekleyen onu okumaya devam eder.',
  ],
  'No deadline': ['بدون مهلت', 'Süre yok'],
  'Response deadline': ['مهلت پاسخ', 'Yanıt süresi'],
  'Response deadline (minutes)': ['مهلت پاسخ (دقیقه)', 'Yanıt süresi (dakika)'],
  'Whoever is away or has left the CRM is passed over. If nobody is there, a lead stays with whoever adds it.': [
    'هرکس نیست یا دیگر به مدیریت مشتریان دسترسی ندارد، نوبتش رد می‌شود. اگر هیچ‌کس نباشد، سرنخ نزد افزاینده می‌ماند.',
    'Uzakta olan veya CRM’den ayrılan atlanır. Kimse yoksa aday, onu ekleyende kalır.',
  ],
})
