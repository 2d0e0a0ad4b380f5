import { cutIntoWords, oneOf, phrase, type Reader, type Word } from '#common/calendar/when/grammar.ts'

// How people ask for something, in the words of each language. `grammar.ts` says how a phrase is read: what stands in braces is
// theirs, and a request has to be one of these from its first word to its last. One word decides nothing.

const remindPersian = 'یادآوری_کن|یادآوری_کنی|یادم_بنداز|یادم_بندازی|یادم_بینداز|یادم_بیندازی|یادم_بیار|یادم_بیاری'
const remindTurkish = 'hatırlat|hatırlatır_mısın|hatırlatabilir_misin|hatırlatsana'
const planPersian = 'بگذار|بذار|بزار|تنظیم_کن|برنامه‌ریزی_کن|برنامه_ریزی_کن|بساز|هماهنگ_کن|ست_کن'
const planTurkish = 'planla|ayarla|oluştur|koy|kur'
const makePersian = 'بساز|ایجاد_کن|اضافه_کن|درست_کن'
const often = 'daily|weekly|monthly'
const oftenPersian = 'روزانه|هفتگی|ماهانه'
const oftenTurkish = 'günlük|haftalık|aylık'
const meetEnglish = [
  `schedule|plan|arrange|book|organize|create|add|make|set_up|set a|an|the? new? ${often}? meeting|call|sync`,
  `a|new? ${often}? meeting`,
]

const phrases = {
  remind: [
    'remind me to|about|of|that? {what}',
    'set|create|add|make? a|an? reminder to|for|about|that? {what}',
    "don't_let_me_forget to|about? {what}",
    `به_من|بهم? ${remindPersian} که? {what}`,
    `{what} را|رو? به_من|بهم? ${remindPersian}`,
    'یادم_باشه|یادم_باشد که? {what}',
    'یادآوری {what}',
    `bana? {what} bana? ${remindTurkish}`,
    'hatırlatıcı kur|ekle|oluştur? {what}',
  ],
  /** Of what? */
  remindOnly: ['remind me', 'set|create|add a? reminder', `به_من|بهم? ${remindPersian}`, `bana? ${remindTurkish}`],
  task: [
    'create|add|make|draft|new a|an|the? new? task|todo|to_do to|for|called|named|about? {what}',
    'add|put {what} to|on my tasks|todos|to_dos|list|task_list|todo_list|to_do_list',
    `یک|یه? تسک|وظیفه|کار|تسکی|کاری جدید|تازه? ${makePersian} برای|که? {what}`,
    `یک|یه? تسک|وظیفه|کار|تسکی|کاری جدید|تازه? برای? {what} ${makePersian}`,
    'تسک|وظیفه|کار جدید|تازه {what}',
    `{what} را|رو? به کارهام|کارهایم|تسک‌هام|تسک‌هایم|کارهای_من|تسک‌های_من|لیستم ${makePersian}`,
    'bir? yeni? görev oluştur|ekle|aç {what}',
    'yeni görev {what}',
    '{what} için|diye? bir? yeni? görev oluştur|ekle|aç',
  ],
  message: [
    'tell|message|text {person} that? {text}',
    'let {person} know that? {text}',
    'send|write {person} a? message|note saying|that? {text}',
    'send|write a|the? message|note? to {person} saying|that? {text}',
    'به {person} بگو|بنویس|خبر_بده|اطلاع_بده که? {text}',
    'به|برای {person} پیام|پیغام بده|بفرست|بنویس که? {text}',
    '{person} şunu? söyle|yaz {text}',
    '{person} bir? mesaj gönder|yaz|at {text}',
    '{person} {text} diye? yaz|söyle|mesaj_gönder|mesaj_at',
  ],
  done: [
    'mark {task} as? done|complete|completed|finished',
    'complete|finish|close {task}',
    '{task} is done|finished|complete',
    "i|i've|i_have? finished|completed {task}",
    '{task} را|رو? تمام|تموم|کامل کن',
    '{task} را|رو? انجام_شده|تمام_شده علامت_بزن|بزن|کن',
    '{task} انجام_شد|تمام_شد|تموم_شد',
    '{task} tamamla|bitir|kapat|tamamlandı|bitti|tamamlandı_olarak_işaretle|bitti_olarak_işaretle',
  ],
  /** Behind what a new task is called. */
  assigned: [
    '{what} assigned_to {person}',
    '{what} and? assign_it_to|assign_this_to|assign_that_to|give_it_to {person}',
    '{what} و? آن_را|اون_رو|اونو? به {person} بده|بسپار|واگذار_کن|محول_کن',
    '{what} سپرده_شده|محول_شده به {person}',
    '{what} ve? onu? {person} ata|ver|atansın',
  ],
  assign: [
    'assign|give {task} to {person}',
    '{task} را|رو? به {person} بده|بسپار|واگذار_کن|محول_کن',
    '{task} {person} ata|ver',
  ],
  /** To a day that has been read before. */
  move: [
    'move|postpone|push|reschedule|delay {task} to|until?',
    '{task} را|رو? به? بینداز|بنداز|منتقل_کن|موکول_کن',
    '{task} ertele|taşı',
  ],
  meet: [
    ...meetEnglish.flatMap(start => [
      `${start} with {people}`,
      `${start} with {people} about|for|on|called {what}`,
      `${start} about|for|on|called? {what} with {people}`,
      `${start} about|for|on|called {what}`,
    ]),
    'meet with? {people}',
    ...['', ` ${planPersian}`].flatMap(end => [
      `یک|یه? جلسه|جلسه‌ای|قرار|قراری ${oftenPersian}? با {people}${end}`,
      `یک|یه? جلسه|جلسه‌ای|قرار|قراری ${oftenPersian}? با {people} درباره|برای|در_مورد {what}${end}`,
      `یک|یه? جلسه|جلسه‌ای ${oftenPersian}? درباره|برای|در_مورد {what}${end}`,
    ]),
    `یک|یه? جلسه|قرار ${oftenPersian}? ${planPersian} با {people}`,
    ...['', ` ${planTurkish}`].flatMap(end => [
      `{people} ile ${oftenTurkish}? bir? toplantı${end}`,
      `{people} ile {what} için|hakkında ${oftenTurkish}? bir? toplantı${end}`,
    ]),
    `{what} için|hakkında ${oftenTurkish}? bir? toplantı ${planTurkish}`,
  ],
  call: [
    'call|ring|phone {person} now?',
    'به|با {person} زنگ_بزن|زنگ_بزنم|تماس_بگیر|تماس_بگیرم',
    '{person} ara|arayalım',
  ],
  overdueOf: [
    'show|list|find|what_are? the|all? overdue|late tasks|todos|work of|for|from {person}',
    "what_is|what's overdue|late for {person}",
    'show|list? {person} overdue|late tasks',
    'کارهای|تسک‌های عقب‌افتاده|عقب_افتاده {person} را|رو? نشان_بده|نشون_بده|لیست_کن',
    'کارهای|تسک‌های عقب‌افتاده|عقب_افتاده {person} چیست|چیه?',
    '{person} geciken|gecikmiş görevleri|işleri|görevlerini|işlerini neler|göster|listele?',
  ],
  worksOn: [
    "what_is|what's|what_are {person} working_on|doing|busy_with",
    'what does {person} work_on|have_to_do|do',
    'show|list|what_are the|all|open? tasks|todos of|for|from|assigned_to {person}',
    'show|list {person} open? tasks',
    '{person} روی چه|چی کار_می‌کند|کار_می‌کنه|کار_میکنه|کار_میکند',
    '{person} چیکار|چه_کار می‌کند|می‌کنه|میکنه|میکند',
    'کارهای|تسک‌های {person} را|رو? نشان_بده|نشون_بده|لیست_کن|چیست|چیه',
    '{person} ne|neyin|neler üzerinde? çalışıyor|yapıyor',
    '{person} görevleri|işleri|görevlerini|işlerini neler|göster|listele',
  ],
  who: ["who_is|who's {person}", '{person} کیه|کیست', '{person} kim|kimdir'],
  find: [
    'find|search|show|look_for|search_for|where_is {what}',
    'جستجو|جستجو_کن|پیدا_کن {what}',
    '{what} را|رو? پیدا_کن',
    'bul|ara {what}',
    '{what} bul|nerede',
  ],
} satisfies Record<string, string[]>
export type RequestKind = keyof typeof phrases

const polite = oneOf(
  [
    "please|kindly|hey|ok|orlek|can_you|could_you|would_you|will_you|can_u|i_want_to|i_need_to|i'd_like_to|let's|tell_me|show_me|no|and",
    'لطفا|میشه|می‌شه|می‌توانی|میتونی|اورلک|به_من_بگو|نه',
    'lütfen|bana_söyle|bana_göster|hayır',
  ].flatMap(words => words.split('|').map(word => [word, true] as const)),
)
const MOST_LETTERS = 2000
const LONGEST_NAME = 4

interface Range {
  from: number
  to: number
}
type Ranges = Partial<Record<string, Range>>
const run =
  (most: number): Reader<Range> =>
  (words, at) =>
    Array.from({ length: Math.min(most, words.length - at) }, (_, more) => [
      { from: at, to: at + more + 1 },
      at + more + 1,
    ])
const name = run(LONGEST_NAME)
const anything = run(Infinity)
const toEnd: Reader<Range> = (words, at) => (at < words.length ? [[{ from: at, to: words.length }, words.length]] : [])
const slots = { person: name, people: anything, what: anything, task: anything, text: anything }

const readers = Object.fromEntries(
  Object.entries(phrases).map(([kind, texts]) => [
    kind,
    // What stands last goes on to the end.
    texts.map(text => {
      const last = /\{(\w+)\}$/.exec(text)?.[1]
      return phrase<Record<string, Range>>(text, last ? { ...slots, [last]: toEnd } : slots)
    }),
  ]),
) as Record<RequestKind, Reader<Ranges>[]>

/** What stands in the braces. */
export type Asked = Partial<Record<keyof typeof slots, string>>

/** Without a question mark and the like, but with whatever closes a sentence in somebody else's name. */
function cut(text: string, words: readonly Word[], { from, to }: Range, isWhole: boolean) {
  const end = isWhole && to === words.length ? text.length : words[to - 1]!.to
  return text.slice(words[from]!.from, end).trim()
}

/** The words of a request, after "Could you please". */
export function wordsOfRequest(text: string) {
  const words = text.length > MOST_LETTERS ? [] : cutIntoWords(text, ["'"])
  let at = 0
  for (let next = polite(words, at); next.length && next[0]![1] < words.length; next = polite(words, at))
    at = next[0]![1]
  const isPolite = words.length > at + 1 && /^(?:please|thanks|لطفا|ممنون|lutfen)$/.test(words.at(-1)!.keys[0]!)
  return words.slice(at, isPolite ? -1 : undefined)
}

/** All ways to read a text as such a request, those first that leave the fewest words to the person. */
export function readRequest(kind: RequestKind, text: string): Asked[] {
  const words = wordsOfRequest(text)
  const lengthOf = (found: Ranges) => Object.values(found).reduce((sum, range) => sum + range!.to - range!.from, 0)
  return readers[kind]
    .flatMap(read => read(words, 0))
    .flatMap(([found, to]): Ranges[] => (to === words.length ? [found] : []))
    .sort((one, other) => lengthOf(one) - lengthOf(other))
    .map(found =>
      Object.fromEntries(
        Object.entries(found).map(([slot, range]) => [slot, cut(text, words, range!, slot === 'text')]),
      ),
    )
}
