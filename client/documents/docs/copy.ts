import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  // The page
  Docs: ['سندها', 'Dokümanlar', 'of a library'],
  'Build a living knowledge base for {0}.': [
    'برای {0} پایگاه دانش زنده بسازید.',
    '{0} için yaşayan bir bilgi tabanı oluşturun.',
  ],
  'Document tree': ['درخت سندها', 'Belge ağacı'],
  'All documents': ['همهٔ سندها', 'Tüm belgeler'],
  'No documents yet': ['هنوز سندی نیست', 'Henüz belge yok'],
  Corrected: ['اصلاح‌شده', 'Düzeltildi'],
  'Changed last': ['تازه‌ترین تغییرها', 'Son değişenler'],
  'This document is not here': ['این سند اینجا نیست', 'Bu belge burada değil'],
  'No workspace found': ['ورکاسپیسی پیدا نشد', 'Çalışma alanı bulunamadı'],
  'Open or create a workspace first so we can load its document library.': [
    'برای دیدن سندها، اول یک ورکاسپیس باز کنید یا بسازید.',
    'Belge kitaplığını yükleyebilmemiz için önce bir çalışma alanı açın ya da oluşturun.',
  ],

  // The tree
  'New document': ['سند جدید', 'Yeni belge'],
  'Actions for {0}': ['گزینه‌های {0}', 'İşlemler: {0}', 'of a library'],
  'Move here': ['انتقال به اینجا', 'Buraya taşı'],
  'Move “{0}”': ['جابه‌جایی «{0}»', '“{0}” öğesini taşı'],
  'Move “{0}” to the trash?': ['«{0}» به زباله‌دان برود؟', '“{0}” çöp kutusuna taşınsın mı?'],
  'Move to trash': ['انتقال به زباله‌دان', 'Çöp kutusuna taşı'],
  '“{0}” is in the trash': ['«{0}» در زباله‌دان است', '“{0}” çöp kutusunda'],
  'Nothing was moved to the trash.': ['چیزی به زباله‌دان نرفت.', 'Çöp kutusuna hiçbir şey taşınmadı.'],
  'Restoring has failed': ['بازیابی ناموفق بود', 'Geri yükleme başarısız oldu'],

  // A new document
  'Document created': ['سند ساخته شد', 'Belge oluşturuldu'],
  'Begin with': ['شروع با', 'Başlangıç'],
  'An empty page': ['یک صفحهٔ خالی', 'Boş bir sayfa'],
  'Blank document': ['سند خالی', 'Boş belge'],
  'Meeting notes': ['یادداشت جلسه', 'Toplantı notları'],
  Agenda: ['دستور جلسه', 'Gündem'],
  Decisions: ['تصمیم‌ها', 'Kararlar'],
  'Action items': ['اقدام‌ها', 'Yapılacaklar'],
  'Project brief': ['شرح پروژه', 'Proje özeti'],
  Outcome: ['نتیجه', 'Sonuç'],
  Scope: ['محدوده', 'Kapsam'],
  Milestones: ['نقاط عطف', 'Kilometre taşları'],
  Risks: ['ریسک‌ها', 'Riskler'],
  'Standard operating procedure': ['روش اجرایی استاندارد', 'Standart çalışma prosedürü'],
  Purpose: ['هدف', 'Amaç', 'of working together'],
  Procedure: ['مراحل', 'Prosedür'],
  'Review cadence': ['دورهٔ بازبینی', 'Gözden geçirme sıklığı'],
  'Decision log': ['دفتر تصمیم‌ها', 'Karar günlüğü'],
  Decision: ['تصمیم', 'Karar'],
  Context: ['زمینه', 'Bağlam'],
  'Alternatives considered': ['گزینه‌های بررسی‌شده', 'Değerlendirilen seçenekler'],
  'Owner and review date': ['مالک و تاریخ بازبینی', 'Sahip ve gözden geçirme tarihi'],

  // Writing
  Untitled: ['بدون عنوان', 'Başlıksız'],
  Text: ['متن', 'Metin'],
  'Write here…': ['اینجا بنویسید…', 'Buraya yazın…'],
  'Kept on this device': ['روی این دستگاه نگه‌داری شده', 'Bu cihazda saklandı'],
  'Only kept until this page closes': ['فقط تا بسته شدن این صفحه می‌ماند', 'Yalnızca bu sayfa kapanana kadar saklanır'],
  'Document saved': ['سند ذخیره شد', 'Belge kaydedildi'],
  'Failed to save document': ['ذخیره سند انجام نشد', 'Belge kaydedilemedi'],
  'Somebody else has saved this document while you were writing. Your text is still here.': [
    'هنگام نوشتن شما کس دیگری این سند را ذخیره کرده است. متن شما هنوز اینجاست.',
    'Siz yazarken başka biri bu belgeyi kaydetti. Metniniz hâlâ burada.',
  ],
  'Show the other text': ['نمایش متن دیگر', 'Diğer metni göster'],

  '“{0}” could not be opened': ['«{0}» باز نشد', '“{0}” açılamadı'],
  'Download PDF': ['دانلود PDF', 'PDF indir'],
  'The PDF could not be created.': ['ساخت PDF انجام نشد.', 'PDF oluşturulamadı.'],

  // Earlier versions
  'Earlier versions': ['نسخه‌های قبلی', 'Önceki sürümler'],
  'Saved now': ['متن کنونی', 'Şu anki metin'],
  Restored: ['بازیابی‌شده', 'Geri yüklendi'],
  '{0} has saved another text while you were writing.': [
    'هنگام نوشتن شما {0} متن دیگری ذخیره کرده است.',
    'Siz yazarken {0} başka bir metin kaydetti.',
  ],
  'Saving yours replaces it. Theirs stays under “Earlier versions”.': [
    'با ذخیره، متن شما جای آن را می‌گیرد. متن او در «نسخه‌های قبلی» می‌ماند.',
    'Sizinki kaydedilince onun yerini alır. Onunki “Önceki sürümler” altında kalır.',
  ],
  'Saving yours keeps both.': ['با ذخیره، هر دو متن می‌مانند.', 'Sizinki kaydedilince ikisi de kalır.'],
  'Save mine on top': ['ذخیرهٔ متن من روی آن', 'Benimkini üstüne kaydet'],
  'What you were writing is still here.': ['آنچه می‌نوشتید هنوز اینجاست.', 'Yazdıklarınız hâlâ burada.'],
  'Your text': ['متن شما', 'Metniniz'],
  'Save as a new document': ['ذخیره به‌صورت سند تازه', 'Yeni belge olarak kaydet'],
  'Failed to create document': ['ایجاد سند انجام نشد', 'Belge oluşturulamadı'],
  'Give up my text': ['صرف‌نظر از متن من', 'Metnimden vazgeç'],
  'Give up what you have typed?': ['از آنچه نوشته‌اید صرف‌نظر می‌کنید؟', 'Yazdıklarınızdan vazgeçilsin mi?'],
  'You go on with the text that is saved now.': [
    'با متنی که اکنون ذخیره است ادامه می‌دهید.',
    'Şu anda kayıtlı olan metinle devam edersiniz.',
  ],
  'Your text is not saved yet. This version takes its place.': [
    'متن شما هنوز ذخیره نشده است. این نسخه جای آن را می‌گیرد.',
    'Metniniz henüz kaydedilmedi. Bu sürüm onun yerini alır.',
  ],
  'Restore this version': ['بازیابی این نسخه', 'Bu sürümü geri yükle'],
  'Document version restored': ['نسخه سند بازیابی شد', 'Belge sürümü geri yüklendi'],
  'Could not restore document version': ['بازیابی نسخه انجام نشد', 'Belge sürümü geri yüklenemedi'],

  // Tasks
  'Linked tasks': ['تسک‌های پیوندشده', 'Bağlı görevler'],
  'Link task': ['پیوند دادن تسک', 'Görev bağla'],
  'Task linked': ['تسک لینک شد', 'Görev bağlandı'],
  'Failed to link task': ['لینک کردن تسک انجام نشد', 'Görev bağlanamadı'],
  'Remove link to {0}': ['حذف پیوند با {0}', '{0} bağlantısını kaldır'],
  'The task is still linked': ['تسک هنوز پیوند دارد', 'Görev hâlâ bağlı'],

  // Comments and approvals
  Comments: ['نظرها', 'Yorumlar'],
  'Write a comment…': ['نظری بنویسید…', 'Yorum yazın…'],
  Approvals: ['تأییدها', 'Onaylar'],
  'Request approval': ['درخواست تأیید', 'Onay iste'],
  'Could not request approval': ['درخواست ثبت نشد', 'Onay istenemedi'],
  'Not yet': ['هنوز نه', 'Henüz değil'],
  Approved: ['تأییدشده', 'Onaylandı'],
  Rejected: ['ردشده', 'Reddedildi'],
  'Document approved': ['سند تأیید شد', 'Belge onaylandı'],
  'Document rejected': ['سند رد شد', 'Belge reddedildi'],
  'Your decision was not saved': ['تصمیم شما ذخیره نشد', 'Kararınız kaydedilmedi'],
  'This has an official number, and stays as it is. Correct it to write another text.': [
    'این سند شمارهٔ رسمی دارد و همین‌طور می‌ماند. برای نوشتن متنی دیگر آن را تصحیح کنید.',
    'Bunun resmî bir numarası var ve olduğu gibi kalır. Başka bir metin için onu düzeltin.',
  ],
  'This is about an earlier text': ['این دربارهٔ متن قبلی است', 'Bu, önceki metinle ilgili'],
  'The document was changed since you were asked. What you decide is about the text before that.': [
    'سند پس از درخواست از شما تغییر کرده است. تصمیم شما دربارهٔ متن پیش از آن است.',
    'Belge size sorulduktan sonra değişti. Kararınız önceki metinle ilgilidir.',
  ],
  'An earlier text': ['یک متن قبلی', 'Önceki bir metin'],
  'It was changed since.': ['از آن زمان تغییر کرده است.', 'O zamandan beri değişti.'],
  'This is over: the document is gone, or not open to you any more. Nobody waits for you.': [
    'این دیگر تمام شده است: سند دیگر نیست یا برای شما باز نیست. کسی منتظر شما نیست.',
    'Bu iş kapandı: belge artık yok ya da size açık değil. Kimse sizi beklemiyor.',
  ],
  'Show the text of now': ['نمایش متن کنونی', 'Şu anki metni göster'],
})
