import { type Copy, createText } from '#common/core/text/createText.ts'

/** What is wrong with a plan: `validateProcessPlan` says it, and whoever reads it gets their own language. */
export const planProblems = {
  'Invalid process description or size': [
    'شرح فرایند نادرست یا بیش از حد بزرگ است',
    'Süreç açıklaması geçersiz ya da çok büyük',
  ],
  'Include at least one response field in each form': [
    'در هر فرم دست‌کم یک فیلد پاسخ قرار دهید',
    'Her forma en az bir yanıt alanı ekleyin',
  ],
  'Check the form title and description': [
    'عنوان و توضیح فرم را بررسی کنید',
    'Form başlığını ve açıklamasını kontrol edin',
  ],
  'Check the field labels, types and widths': [
    'نام، نوع و پهنای فیلدها را بررسی کنید',
    'Alan adlarını, türlerini ve genişliklerini kontrol edin',
  ],
  'Add distinct choices to each selection field': [
    'برای هر فیلد انتخابی گزینه‌های متفاوت اضافه کنید',
    'Her seçim alanına farklı seçenekler ekleyin',
  ],
  'Choose a supported process step': ['یک مرحلهٔ قابل استفاده انتخاب کنید', 'Desteklenen bir süreç adımı seçin'],
  'Choose a numeric decision field and threshold': [
    'فیلد عددی تصمیم و حد آن را انتخاب کنید',
    'Karar için sayısal alanı ve eşiği seçin',
  ],
  'Amount decisions must come before task creation': [
    'تصمیم‌های مبلغ باید پیش از ساخت تسک بیایند',
    'Tutar kararları görev oluşturmadan önce gelmeli',
  ],
  'Enter each decision threshold': ['حد هر تصمیم را وارد کنید', 'Her kararın eşiğini girin'],
  'Choose a person for every approval and form request': [
    'برای هر تأیید و درخواست فرم یک شخص انتخاب کنید',
    'Her onay ve form isteği için bir kişi seçin',
  ],
  'Choose a list for every task': ['برای هر تسک یک لیست انتخاب کنید', 'Her görev için bir liste seçin'],
  'Resolve the open questions before publishing': [
    'پیش از انتشار به پرسش‌های باز پاسخ دهید',
    'Yayımlamadan önce açık soruları yanıtlayın',
  ],
} as const satisfies Copy
export type PlanProblem = keyof typeof planProblems

/** What processes are made of, in their own language. */
export const textIn = createText({
  ...planProblems,
  'A refusal ends the process, and whoever has asked is told. So this is left out: “{0}”': [
    'با رد درخواست، فرایند تمام می‌شود و به درخواست‌کننده خبر داده می‌شود. پس این کنار گذاشته شد: «{0}»',
    'Ret süreci bitirir ve isteyene haber verilir. Bu yüzden şu atlandı: “{0}”',
  ],
  'Processes do not wait, so this is left out: “{0}”': [
    'فرایندها منتظر نمی‌مانند، پس این کنار گذاشته شد: «{0}»',
    'Süreçler beklemez, bu yüzden şu atlandı: “{0}”',
  ],
  Submit: ['ارسال', 'Gönder'],
  Amount: ['مبلغ', 'Tutar'],
  Price: ['قیمت', 'Fiyat'],
  Cost: ['هزینه', 'Maliyet'],
  Reason: ['دلیل', 'Neden'],
  'Request details': ['شرح درخواست', 'Talep ayrıntıları'],
  'Follow-up form': ['فرم تکمیلی', 'Ek form'],
  Details: ['جزئیات', 'Ayrıntılar'],
  Approval: ['تأیید', 'Onay'],
  Task: ['تسک', 'Görev'],

  Request: ['درخواست', 'Talep'],
  'Purchase request': ['درخواست خرید', 'Satın alma talebi'],
  'What is needed': ['چه چیزی لازم است', 'Ne gerekiyor'],
  'Needed by': ['مهلت نیاز', 'Gerektiği tarih'],
  'Offer or picture': ['پیش‌فاکتور یا تصویر', 'Teklif veya resim'],
  'Leave request': ['درخواست مرخصی', 'İzin talebi'],
  'From and until': ['از و تا', 'Başlangıç ve bitiş'],
  'Who stands in': ['جانشین', 'Yerine bakacak kişi'],
  'Expense claim': ['درخواست هزینه', 'Masraf bildirimi'],
  'Day of the expense': ['روز هزینه', 'Masraf günü'],
  Receipt: ['رسید', 'Fiş'],

  'What happens after somebody has sent the form?': [
    'پس از ارسال فرم چه اتفاقی می‌افتد؟',
    'Form gönderildikten sonra ne olur?',
  ],
  'From which amount on: “{0}”?': ['از چه مبلغی: «{0}»؟', 'Hangi tutardan itibaren: “{0}”?'],
  'In which list: “{0}”?': ['در کدام لیست: «{0}»؟', 'Hangi listede: “{0}”?'],
  'Who is it: “{0}”?': ['چه کسی: «{0}»؟', 'Kim: “{0}”?'],

  // In the diagram
  Start: ['شروع', 'Başlangıç', 'of a process'],
  'Submit form': ['ارسال فرم', 'Formu gönder'],
  above: ['بیشتر از', 'üzerinde'],
  below: ['کمتر از', 'altında'],
  'at least': ['حداقل', 'en az'],
  'at most': ['حداکثر', 'en fazla'],
  Yes: ['بله', 'Evet'],
  No: ['خیر', 'Hayır'],
  Approve: ['تأیید', 'Onayla'],
  Reject: ['رد', 'Reddet'],
  Rejected: ['رد شد', 'Reddedildi', 'the end of a process'],
  'Done in time?': ['به‌موقع انجام شد؟', 'Zamanında yapıldı mı?'],
  Completed: ['تکمیل شد', 'Tamamlandı', 'the end of a process'],

  // In the list of what belongs to it
  'Automation rule': ['قانون اتوماسیون', 'Otomasyon kuralı'],
  Form: ['فرم', 'Form'],
  '{0} fields': ['{0} فیلد', '{0} alan'],
  'Choose a list': ['انتخاب لیست', 'Liste seçin'],
  'Task on execution': ['تسک هنگام اجرا', 'Çalıştırmada görev'],
  'Form recipient': ['پاسخ‌دهندهٔ فرم', 'Form alıcısı'],
  'Choose a person': ['انتخاب شخص', 'Kişi seçin'],

  // What a plan could still ask for
  Supplier: ['فروشنده', 'Tedarikçi'],
  'Whoever approves wants to know why.': [
    'کسی که تأیید می‌کند می‌خواهد دلیل را بداند.',
    'Onaylayan nedenini bilmek ister.',
  ],
  'Without a day, nobody knows what comes first.': [
    'بدون تاریخ، کسی نمی‌داند کدام مقدم است.',
    'Gün belli değilse neyin önce geldiğini kimse bilemez.',
  ],
  'Whoever orders has to know where.': [
    'کسی که سفارش می‌دهد باید بداند از کجا.',
    'Sipariş veren nereden alacağını bilmeli.',
  ],
  'An offer shows what it costs.': ['پیش‌فاکتور هزینه را نشان می‌دهد.', 'Teklif, ne kadar tuttuğunu gösterir.'],
})
