import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'My Tasks': ['تسک‌های من', 'Görevlerim'],
  Assigned: ['واگذارشده', 'Atanan'],
  Personal: ['شخصی', 'Kişisel'],
  All: ['همه', 'Tümü'],
  Shared: ['اشتراکی', 'Paylaşılan'],
  'Add Task': ['افزودن تسک', 'Görev ekle'],
  'Project health': ['سلامت پروژه', 'Proje sağlığı'],
  'Edit statuses': ['ویرایش وضعیت‌ها', 'Durumları düzenle'],
  'Personal List': ['لیست شخصی', 'Kişisel Liste'],
  Deleted: ['حذف‌شده‌ها', 'Silinenler', 'deleted tasks'],

  Overdue: ['عقب‌افتاده', 'Gecikmiş'],
  Next: ['بعدی', 'Sonraki', 'after today'],
  Unscheduled: ['بدون تاریخ', 'Tarihsiz'],
  Closed: ['بسته‌شده', 'Kapalı'],
  'Nothing is left for today.': ['برای امروز کاری نمانده است.', 'Bugün için bir şey kalmadı.'],
  'Nothing is late.': ['چیزی عقب نیفتاده است.', 'Geciken bir şey yok.'],
  'Nothing is planned after today.': ['برای روزهای بعد کاری نیست.', 'Bugünden sonrası için plan yok.'],
  'Every task has a date.': ['همهٔ تسک‌ها تاریخ دارند.', 'Her görevin bir tarihi var.'],
  Completed: ['انجام‌شده', 'Tamamlanan'],
  'Nothing is closed.': ['چیزی بسته نشده است.', 'Kapatılmış bir şey yok.'],
  'Some tasks may be missing here.': ['شاید بعضی تسک‌ها اینجا نباشند.', 'Burada bazı görevler eksik olabilir.'],
  'What shows of the day': ['نمایش چه چیزی از امروز', 'Günden ne gösterilir'],
  'To do': ['برای انجام', 'Yapılacak'],
  Finished: ['تمام‌شده', 'Biten'],
  Delegated: ['سپرده‌شده به دیگران', 'Devredilen'],
  'Load more tasks': ['تسک‌های بیشتر', 'Daha fazla görev yükle'],

  'Nothing waits for you.': ['کاری در انتظار شما نیست.', 'Sizi bekleyen bir iş yok.'],
  'What is given to you, or made by you, stands here by its day.': [
    'هر چه به شما سپرده شود یا خودتان بسازید، اینجا به ترتیب روز می‌آید.',
    'Size verilen ya da sizin oluşturduğunuz her şey burada gününe göre durur.',
  ],
  'No task is assigned to you.': ['تسکی به شما واگذار نشده است.', 'Size atanmış görev yok.'],
  'When somebody gives you a task, you find it here.': [
    'وقتی کسی تسکی به شما بسپارد، آن را اینجا می‌بینید.',
    'Biri size görev verdiğinde onu burada bulursunuz.',
  ],
  'Your personal list is empty.': ['لیست شخصی شما خالی است.', 'Kişisel listeniz boş.'],
  'Write down what only concerns you. Nobody else sees it.': [
    'آنچه فقط به خودتان مربوط است بنویسید. هیچ‌کس دیگری آن را نمی‌بیند.',
    'Yalnızca sizi ilgilendireni yazın. Başka kimse görmez.',
  ],
  'There is no task yet.': ['هنوز تسکی نیست.', 'Henüz görev yok.'],
  'All tasks that you may see in this workspace stand here.': [
    'همهٔ تسک‌هایی که در این ورکاسپیس اجازهٔ دیدنشان را دارید اینجا می‌آیند.',
    'Bu çalışma alanında görebildiğiniz tüm görevler burada durur.',
  ],
  'Nothing is shared with you.': ['چیزی با شما به اشتراک گذاشته نشده است.', 'Sizinle paylaşılan bir şey yok.'],
  'Tasks that somebody shows you by themselves stand here.': [
    'تسک‌هایی که کسی جداگانه به شما نشان دهد اینجا می‌آیند.',
    'Birinin size tek başına gösterdiği görevler burada durur.',
  ],
})
