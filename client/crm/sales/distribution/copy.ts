import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Answered: ['پاسخ داده شد', 'Yanıtlandı'],
  Due: ['مهلت', 'Son tarih'],
  'In turn': ['به نوبت', 'Sırayla'],
  'It is met once the lead is no longer new. Whoever has it hears if it is late.': [
    'مهلت تا وقتی است که سرنخ «جدید» است. اگر دیر شود، به مالک سرنخ خبر می‌دهیم.',
    'Aday “Yeni” olmaktan çıkınca yanıtlanmış sayılır. Gecikirse sorumlusuna haber verilir.',
  ],
  Late: ['دیرشده', 'Gecikti'],
  'Lead distribution and response deadlines': ['تقسیم سرنخ‌ها و مهلت پاسخ', 'Adayları dağıtma ve yanıt süresi'],
  'New leads go to these colleagues in turn. Whoever has added one goes on reading it.': [
    'سرنخ‌های تازه به نوبت به این همکاران می‌رسند. کسی که سرنخ را افزوده، همچنان آن را می‌بیند.',
    'Yeni adaylar sırayla bu kişilere verilir. Adayı ekleyen de görmeye devam eder.',
  ],
  'No deadline': ['بدون مهلت', 'Süre yok'],
  'Response deadline': ['مهلت پاسخ', 'En geç yanıt'],
  'Response deadline (minutes)': ['مهلت پاسخ (دقیقه)', 'En geç yanıt (dakika)'],
  'Whoever is away or has left the CRM is passed over. If nobody is there, a lead stays with whoever adds it.': [
    'نوبت کسی که نیست یا دیگر به این بخش دسترسی ندارد رد می‌شود. اگر هیچ‌کس نباشد، سرنخ نزد کسی می‌ماند که آن را افزوده است.',
    'İzinde olanlar ve CRM’i artık kullanmayanlar atlanır. Kimse yoksa aday, ekleyen kişide kalır.',
  ],
})
