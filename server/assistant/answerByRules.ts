import type { AssistantContext, ProposalStatus } from '#common/assistant/runs.ts'
import { addDays, type Day } from '#common/core/days.ts'
import type { Language } from '#common/core/text/language.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import { foldLetters } from '#common/core/words.ts'
import { meetingEndTime } from '#common/meetings/isMeetingOver.ts'
import type { Answer } from '#server/assistant/answer.ts'
import { textIn } from '#server/assistant/copy.ts'
import type { LookUp, TaskSearch } from '#server/assistant/lookUp.ts'
import { readCapture } from '#server/tasks/shared/readCapture.ts'

// Without a model the assistant knows a few ways in which people ask for tasks, in each language, and looks for all else.

interface Asked {
  text: string
  today: Day
  timeZone: string
  language: Language
  /** What the person has open. */
  context: AssistantContext
}

const newTask = [
  /^(?:please )?(?:create|add|make|draft|new) (?:an? |the )?(?:new )?task(?: to| for| called| named| about)?[\s:,]+(.+)$/is,
  /^(?:لطفاً? )?(?:یک |یه )?(?:تسک|وظیفه|کار)(?:‌?ای)? (?:جدید |تازه )?(?:بساز|ایجاد کن|اضافه کن)(?: برای| که)?[\s:،]+(.+)$/s,
  /^(?:لطفاً? )?(?:یک |یه )?(?:تسک|وظیفه|کار)(?:‌?ای)? (?:برای )?(.+) (?:بساز|ایجاد کن|اضافه کن)[.!]?$/s,
  /^(?:bir )?(?:yeni )?görev (?:oluştur|ekle)[\s:,]+(.+)$/is,
  /^(.+?)(?: için| diye)? (?:bir )?(?:yeni )?görev (?:oluştur|ekle)[.!]?$/is,
]
/** What to make a task of stands below: the words of a comment, for example. */
const fromBelow = /^[^\n]*(?:task|تسک|görev)[^\n]*\n\s*\n(.+)$/is
/** "فردا یادم بنداز به علی زنگ بزنم": when it is for comes first. */
const timeFirst =
  /^((?:(?:today|tonight|tomorrow|on \p{L}+|in [\p{L}\d ]+? (?:hour|min)\p{L}*|(?:\p{L}+ و )?[\p{L}\d۰-۹]+ (?:ساعت|دقیقه) (?:دیگر|دیگه|بعد)|at [\d:]+(?: ?[ap]m)?|امروز|امشب|فردا|پس[ \u200c]?فردا|\p{L}*[ \u200c]?شنبه|جمعه|ساعت [\d۰-۹:]+)[\s,،]+)+)((?:please )?remind me|(?:به من |بهم )?(?:یادآوری کن|یادم بنداز|یادم بینداز))(?= )/iu
/** "Remind me tomorrow to call Ben" */
const leading = /^(?:to|about|of|that|که) /i
const reminder = [
  /^(?:please )?remind me (?:to |about |of |that )?(.+)$/is,
  /^(?:لطفاً? )?(?:به من |بهم )?(?:یادآوری کن|یادم بنداز|یادم بینداز) (?:که )?(.+)$/s,
  /^(.+?)(?: را| رو)? (?:به من |بهم )?(?:یادآوری کن|یادم بنداز|یادم بینداز)[.!]?$/s,
  /^(?:bana )?(.+?) (?:bana )?hatırlat[.!]?$/is,
]
const newMeeting = [
  /^(?:please )?(?:schedule|plan|set up|arrange|book) (?:an? )?(?:new )?meeting[\s:,]+(.+)$/is,
  /^(?:لطفاً? )?(?:یک |یه )?جلسه(?:‌?ای)? (.+) (?:بگذار|بذار|تنظیم کن|برنامه[ \u200c]?ریزی کن|بساز)[.!]?$/s,
  /^(.+?) (?:için )?(?:bir )?toplantı (?:planla|ayarla|oluştur)[.!]?$/is,
]
/** Who is to come, and what it is about. */
const company = [
  /(?:^|\s)with (.+?)(?=\s(?:about|for|on)\s|$)/i,
  /(?:^|\s)با (.+?)(?=\s(?:درباره|دربارهٔ|برای|در مورد)\s|$)/,
  /^(.+?) ile(?=\s|$)/im,
]
const aboutWords = /^(?:about|for|on|called|named|درباره|دربارهٔ|برای|در مورد|hakkında)\s+/i

const calling = [
  /^(?:please )?(?:call|ring|phone) (.+?)(?: now)?[.!]?$/is,
  /^(?:لطفاً? )?(?:به|با) (.+) (?:زنگ بزن|تماس بگیر)[.!]?$/s,
  /^(.+?)['’]y?[ıiuü] ara[.!]?$/is,
]

/** "at 3 pm", "15:30", "ساعت ۱۵", "saat 15.30'da" */
const clock =
  /(?:^|\s)(?:(?:at|saat|ساعت) ?([\d۰-۹]{1,2})(?:[:.]([\d۰-۹]{2}))?|([\d۰-۹]{1,2}):([\d۰-۹]{2}))(?: ?(am|pm)\b)?(?:['’]\p{L}+)?/iu
/** "in 2 hours", "بیست و پنج دقیقه دیگر", "yarım saat sonra" */
const soon =
  /(?:^|\s)(?:in (half an|(?:(?:twenty|thirty|forty|fifty)[ -])?\p{L}+|\d+) (hour|min)\p{L}*|((?:(?:یک|بیست|سی|چهل|پنجاه) و )?\p{L}+|[\d۰-۹]+) (ساعت|دقیقه) (?:دیگر|دیگه|بعد)|((?:(?:on|yirmi|otuz|kırk|elli) )?\p{L}+|\d+) (saat|dakika) sonra)(?!\p{L})/iu
/** Numbers as `foldLetters` has them. */
const numbers = new Map([
  ...[
    'one two three four five six seven eight nine ten eleven twelve',
    'یک دو سه چهار پنج شش هفت هشت نه ده یازده دوازده',
    'bir iki uc dort bes alti yedi sekiz dokuz on',
  ].flatMap(words => words.split(' ').map((word, at) => [word, at + 1] as const)),
  ...['twenty thirty forty fifty', 'بیست سی چهل پنجاه', 'yirmi otuz kirk elli'].flatMap(words =>
    words.split(' ').map((word, at) => [word, (at + 2) * 10] as const),
  ),
  ...['half an', 'نیم', 'yarim'].map(word => [word, 0.5] as const),
  ...['a', 'an', 'یه'].map(word => [word, 1] as const),
  ...['fifteen', 'پانزده'].map(word => [word, 15] as const),
])
const search =
  /^(?:please )?(?:find|search(?: for)?|look for|where is|جستجو(?: کن)?|پیدا کن|bul|ara)[\s:]+(.+?)[?؟.]?$/is

const asksFor = {
  overdue: /overdue|past due|\blate\b|عقب ?افتاده|دیرکرد|گذشته از موعد|سررسید گذشته|gecik/,
  meetings: /\bmeetings?\b|جلسه|toplanti/,
  today: /\btoday|priorit|امروز|اولویت|bugun|oncelik/,
  week: /\bweek\b|هفته|hafta/,
  attention: /attention|توجه|dikkat/,
  own: /\bmy (?:work|tasks)\b|involves? me|assigned to me|کارهای من|تسک ?های من|به من مربوط|beni ilgilendir|gorevlerim|islerim/,
}

/** The settings ask so, in each language. */
const asksOfRequests = /waiting to confirm|orlek request|در انتظار تایید|درخواست اورلک|onay bekliyor|orlek isteg/

const findFirst = (patterns: RegExp[], text: string) => patterns.map(pattern => pattern.exec(text)?.[1]).find(Boolean)

/** When something is to be that begins soon, and the text without that. */
function readSoon(text: string, timeZone: string) {
  const [whole = '', ...parts] = soon.exec(text) ?? []
  const [amount = '', unit = ''] = parts.filter(Boolean)
  const folded = foldLetters(amount)
  const count =
    numbers.get(folded) ?? folded.split(/ و |[ -]/).reduce((sum, word) => sum + (numbers.get(word) ?? Number(word)), 0)
  if (!count) return
  const minutes = /^(?:hour|ساعت|saat)/i.test(unit) ? 60 * count : count
  // A minute that has begun is over.
  const { day, time } = clockIn(timeZone, new Date(Math.ceil(Date.now() / 60_000 + minutes) * 60_000))
  return { text: text.replace(whole, ' ').trim(), day, time }
}

/** The time of day that a text names, and the text without it. */
function readClock(text: string): { text: string; time?: string; day?: Day } {
  const found = clock.exec(text)
  const [whole = '', hour, minute, otherHour, otherMinute, half] = found ?? []
  const [hours, minutes] = [hour ?? otherHour, minute ?? otherMinute ?? '0'].map(part =>
    Number(foldLetters(part ?? '-')),
  )
  if (!found || !(hours! < 24 && minutes! < 60)) return { text }
  // Nobody who says "at 3" means the night.
  const isAfternoon = half ? half.toLowerCase() === 'pm' : !(minute ?? otherMinute) && hours! > 0 && hours! < 7
  const turned = half || isAfternoon ? (hours! % 12) + (isAfternoon ? 12 : 0) : hours!
  const time = [turned, minutes!].map(part => String(part).padStart(2, '0')).join(':')
  return { text: text.replace(whole, ' ').trim(), time }
}

export async function answerByRules(
  { text, today, timeZone, language, context }: Asked,
  lookUp: LookUp,
): Promise<Answer> {
  const t = textIn(language)
  const words = text.trim()
  const folded = foldLetters(words)
  const asks = (what: keyof typeof asksFor) => asksFor[what].test(folded)

  const wanted = findFirst(reminder, words.replace(timeFirst, '$2 $1'))
  if (wanted) {
    const { text, time, day: named } = readSoon(wanted, timeZone) ?? readClock(wanted)
    const { title: said, dueDate } = readCapture(text, { today, lists: [] })
    const title = said.replace(leading, '')
    // "Remind me to call Ben" is for tomorrow morning, if this one is over.
    const day = named ?? dueDate ?? today
    const isOver = instantIn(timeZone, day, time).getTime() <= Date.now()
    const payload = { title, day: isOver && !named && !dueDate ? addDays(today, 1) : day, time, time_zone: timeZone }
    return { text: t('I can remind you of it.'), actions: [{ type: 'create_reminder', payload }] }
  }

  if (asksOfRequests.test(folded)) {
    const requests = await lookUp.findRequests()
    // One of them may be named.
    const named = requests.filter(({ id }) => words.includes(id))
    const shown = named.length ? named : requests
    const count = (...statuses: ProposalStatus[]) => shown.filter(({ status }) => statuses.includes(status)).length
    const [waiting, done] = [count('PENDING', 'EXECUTING'), count('COMPLETED')]
    return {
      text: t('Waiting for you: {0}. Done: {1}. Come to nothing: {2}.', waiting, done, shown.length - waiting - done),
      sources: shown.map(({ id }) => id),
    }
  }

  const planned = findFirst(newMeeting, words)
  if (planned) {
    const { text, time = '09:00', day: named } = readSoon(planned, timeZone) ?? readClock(planned)
    const { title: said, dueDate = addDays(today, 1) } = readCapture(text, { today, lists: [] })
    const day = named ?? dueDate
    const [whole = '', names = ''] = company.map(pattern => pattern.exec(said)).find(Boolean) ?? []
    const invitees: string[] = []
    for (const name of names
      .split(/[,،]|\s(?:and|و|ve)\s/)
      .map(each => each.trim())
      .filter(Boolean)) {
      const [person, ...others] = await lookUp.findPeople(name)
      if (person && !others.length) invitees.push(person.email)
    }
    const isKnown = invitees.length > 0
    const title = (isKnown ? said.replace(whole, ' ') : said).trim().replace(aboutWords, '')
    // What sets names apart within a sentence is no part of a title.
    const withNames = t('Meeting with {0}', names).replace(/[\u2068\u2069]/g, '')
    const payload = { title: title || withNames, day, time, time_zone: timeZone, invitees }
    return { text: t('I can plan it like this.'), actions: [{ type: 'schedule_meeting', payload }] }
  }

  const called = findFirst(calling, words)
  const [person, ...namesakes] = called ? await lookUp.findPeople(called) : []
  if (person && !namesakes.length)
    return { text: t('I can call them.'), actions: [{ type: 'start_call', payload: { email: person.email } }] }

  /** What comes out of a task often belongs beside it. */
  async function listAround() {
    const [around] =
      context.type === 'task' && context.id ? await lookUp.findTasks({ id: context.id, state: 'any' }) : []
    return around?.list_id ?? undefined
  }

  const described = findFirst([fromBelow, ...newTask], words)
  if (described) {
    const lists = await lookUp.findLists()
    const { listId: list_id, dueDate: due_date, ...task } = readCapture(described, { today, lists })
    return {
      text: list_id ? t('Here is the task.') : t('Here is a draft. It still needs a list.'),
      actions: [
        { type: 'create_task', payload: { ...task, due_date, list_id, suggested_list_id: await listAround() } },
      ],
    }
  }

  async function list(search: TaskSearch, found: (count: number) => string, none: string): Promise<Answer> {
    const tasks = await lookUp.findTasks({ assignee: 'me', ...search })
    return { text: tasks.length ? found(tasks.length) : none, sources: tasks.map(({ id }) => id) }
  }
  if (asks('overdue'))
    return list(
      { due_until: addDays(today, -1) },
      count => t('Overdue for you: {0}', count),
      t('Nothing of yours is overdue.'),
    )
  /** Those that are not over. */
  const findMeetings = async (until: Day) =>
    (await lookUp.findMeetings(today, until)).filter(meeting => meetingEndTime(meeting) > Date.now())
  if (asks('meetings')) {
    const meetings = await findMeetings(asks('today') ? today : addDays(today, 7))
    return {
      text: meetings.length ? t('Your next meetings: {0}', meetings.length) : t('No meetings are planned.'),
      sources: meetings.map(({ id }) => id),
    }
  }
  if (asks('today') || asks('attention')) {
    const due = await list(
      { due_until: today },
      count => t('Due by today, the oldest first: {0}', count),
      t('Nothing is due today. All is well.'),
    )
    const meetings = await findMeetings(today)
    if (!meetings.length) return due
    const text = `${due.text}\n${t('Meetings today: {0}', meetings.length)}`
    return { text, sources: [...due.sources!, ...meetings.map(({ id }) => id)] }
  }
  if (asks('week'))
    return list(
      { due_until: addDays(today, 7) },
      count => t('Due within a week: {0}', count),
      t('Nothing is due within a week.'),
    )
  if (asks('own')) return list({}, count => t('Open for you: {0}', count), t('You have no open tasks.'))

  const looked = search.exec(words)?.[1] ?? words
  const found = await lookUp.search(looked.slice(0, 500))
  if (found.length) return { text: t('Found: {0}', found.length), sources: found.map(({ entity_id }) => entity_id) }
  return { text: t('I found nothing for this.'), isPuzzled: true }
}
