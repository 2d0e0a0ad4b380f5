/*
 * Chooses the title and the description that a module shows while it is empty, in English, Persian
 * or Turkish. The language is settled first, then the entry of the table, and then
 * `pickLanguageText` gets the three versions of each text, in the order English, Persian, Turkish.
 * The table is only read, so a call changes nothing here.
 */
import { getUiLanguage } from '#client/core/text/uiCopy.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

/**
 * Every entry carries the same six texts, which the function below reads without a check; a new
 * module needs all of them. The plain names hold English, those with Fa Persian, and those with Tr
 * Turkish.
 */
const copy = {
  tasks: {
    title: 'Your workspace is quiet.',
    description: 'Create a task or pull one from chat, forms, or your inbox.',
    titleFa: 'فضای کارتان آرام است.',
    descriptionFa: 'یک تسک بسازید یا از چت، فرم‌ها، یا صندوق ورودی وارد کنید.',
    titleTr: 'Çalışma alanınız sakin.',
    descriptionTr: 'Bir görev oluşturun ya da sohbetten, formlardan veya gelen kutunuzdan alın.',
  },
  inbox: {
    title: 'All clear.',
    description: 'No open signals need your attention right now.',
    titleFa: 'همه‌چیز مرتب است.',
    descriptionFa: 'فعلا سیگنال بازی برای توجه شما وجود ندارد.',
    titleTr: 'Her şey yolunda.',
    descriptionTr: 'Şu anda ilginizi bekleyen bir şey yok.',
  },
  automations: {
    title: 'Let Ririda handle the repeat work.',
    description: 'Start with a simple trigger and one useful action.',
    titleFa: 'کارهای تکراری را به ریریدا بسپارید.',
    descriptionFa: 'با یک تریگر ساده و یک اکشن کاربردی شروع کنید.',
    titleTr: 'Tekrarlanan işleri Ririda’ya bırakın.',
    descriptionTr: 'Basit bir tetikleyici ve işe yarar tek bir eylemle başlayın.',
  },
  meetings: {
    title: 'Nothing on the table yet.',
    description: 'Schedule a meeting and Ririda will keep the invite flow tidy.',
    titleFa: 'هنوز چیزی روی میز نیست.',
    descriptionFa: 'یک جلسه زمان‌بندی کنید تا ریریدا جریان دعوت را مرتب نگه دارد.',
    titleTr: 'Henüz gündemde bir şey yok.',
    descriptionTr: 'Bir toplantı planlayın, davetleri Ririda düzenli tutsun.',
  },
  vault: {
    title: 'Your vault is ready.',
    description: 'Store a password, card, or secure note when you need it.',
    titleFa: 'صندوق اطلاعات شما آماده است.',
    descriptionFa: 'هر وقت لازم بود رمز، کارت، یا یادداشت امن اضافه کنید.',
    titleTr: 'Kasanız hazır.',
    descriptionTr: 'Gerektiğinde bir şifre, kart veya güvenli not saklayın.',
  },
  chat: {
    title: 'Start the conversation.',
    description: 'Messages, mentions, and task capture will stay connected here.',
    titleFa: 'گفت‌وگو را شروع کنید.',
    descriptionFa: 'پیام‌ها، منشن‌ها، و ساخت تسک از گفتگو اینجا کنار هم می‌مانند.',
    titleTr: 'Sohbeti başlatın.',
    descriptionTr: 'Mesajlar, bahsetmeler ve sohbetten oluşturulan görevler burada bir arada kalır.',
  },
  forms: {
    title: 'Ready for the first response.',
    description: 'Build a form and turn every response into organized work.',
    titleFa: 'آماده اولین پاسخ است.',
    descriptionFa: 'یک فرم بسازید و هر پاسخ را به کار مرتب تبدیل کنید.',
    titleTr: 'İlk yanıta hazır.',
    descriptionTr: 'Bir form oluşturun ve her yanıtı düzenli bir işe dönüştürün.',
  },
  remote: {
    title: 'No active remote session.',
    description: 'Create a code when you want someone to view or request control.',
    titleFa: 'سشن ریموت فعالی وجود ندارد.',
    descriptionFa: 'وقتی می‌خواهید کسی صفحه را ببیند یا کنترل بخواهد، یک کد بسازید.',
    titleTr: 'Etkin uzak oturum yok.',
    descriptionTr: 'Birinin ekranı görmesini veya denetim istemesini istediğinizde bir kod oluşturun.',
  },
}

/** What a module says while it has nothing yet. One that is not in the table says what the tasks say. */
export function emptyStateCopy(key = 'tasks', spoken?: string) {
  // Settled once for both texts, so that a title and its description come in the same language.
  // Without `spoken`, the choice is left to `getUiLanguage`.
  const language = getUiLanguage(spoken)
  // Only own keys count: `in` would also find 'constructor' or 'toString', which every object
  // inherits, and the texts would be undefined. So 'vault' gets its own entry, while 'calendar'
  // gets that of the tasks. The check has to come before the cast, which proves nothing about the
  // key.
  const texts = Object.hasOwn(copy, key) ? copy[key as keyof typeof copy] : copy.tasks
  return {
    title: pickLanguageText(language, texts.title, texts.titleFa, texts.titleTr),
    description: pickLanguageText(language, texts.description, texts.descriptionFa, texts.descriptionTr),
  }
}
