import type { AssistantContext, ProposalStatus } from '#common/assistant/runs.ts'
import { addDays, type Day } from '#common/core/days.ts'
import type { Language } from '#common/core/text/language.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import { foldLetters } from '#common/core/words.ts'
import { meetingEndTime } from '#common/meetings/isMeetingOver.ts'
import type { Answer } from '#server/assistant/answer.ts'
import { textIn } from '#server/assistant/copy.ts'
import type { LookUp, TaskSearch } from '#server/assistant/lookUp.ts'
import { readTime } from '#server/assistant/readTime.ts'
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
  /^(?:please )?(?:create|add|make|draft|new) (?:an? |the )?(?:new )?(?:task|to-?do)(?: to| for| called| named| about)?[\s:,]+(.+)$/is,
  /^(?:task|to-?do|تسک|کار|وظیفه|görev)\s*[:：]\s*(.+)$/is,
  /^(?:please )?(?:add|put) (.+) (?:to|on) my (?:tasks|to-?dos|(?:task |to-?do )?list)[.!]?$/is,
  /^(?:تسک|وظیفه|کار) (?:جدید|تازه)[\s:،]+(.+)$/s,
  /^(.+?)(?: را| رو)? به (?:تسک|کار|وظیفه)[ \u200c]?ها(?:یم|م|ی من) اضافه کن[.!]?$/s,
  /^yeni görev\s*:\s*(.+)$/is,
  /^(?:لطفاً? )?(?:یک |یه )?(?:تسک|وظیفه|کار)(?:‌?ای)? (?:جدید |تازه )?(?:بساز|ایجاد کن|اضافه کن)(?: برای| که)?[\s:،]+(.+)$/s,
  /^(?:لطفاً? )?(?:یک |یه )?(?:تسک|وظیفه|کار)(?:‌?ای)? (?:برای )?(.+) (?:بساز|ایجاد کن|اضافه کن)[.!]?$/s,
  /^(?:bir )?(?:yeni )?görev (?:oluştur|ekle)[\s:,]+(.+)$/is,
  /^(.+?)(?: için| diye)? (?:bir )?(?:yeni )?görev (?:oluştur|ekle)[.!]?$/is,
]
/** What to make a task of stands below: the words of a comment, for example. */
const fromBelow = /^[^\n]*(?:task|تسک|görev)[^\n]*\n\s*\n(.+)$/is
/** "فردا یادم بنداز به علی زنگ بزنم": when it is for comes first. */
const timeFirst =
  /^((?:(?:today|tonight|tomorrow|on \p{L}+|in [\p{L}\d ]+? (?:hour|min)\p{L}*|(?:\p{L}+ و )?[\p{L}\d۰-۹]+ (?:ساعت|دقیقه) (?:دیگر|دیگه|بعد)|at [\d:]+(?: ?[ap]m)?|morning|noon|afternoon|evening|night|امروز|امشب|فردا|صبح|ظهر|عصر|شب|پس[ \u200c]?فردا|\p{L}*[ \u200c]?شنبه|جمعه|ساعت [\d۰-۹:]+)[\s,،]+)+)((?:please )?remind me|(?:به من |بهم )?(?:یادآوری کن|یادم بنداز|یادم بینداز))(?= )/iu
/** "Remind me tomorrow to call Ben" */
const leading = /^(?:to|about|of|that|که) /i
const reminder = [
  /^(?:please )?remind me (?:to |about |of |that )?(.+)$/is,
  /^(?:please )?(?:set |create |add |make )?(?:a )?reminder(?: to| for| about)?[\s:,]+(.+)$/is,
  /^(?:یادم باشه|یادم باشد|یادآوری\s*:)\s*(?:که )?(.+)$/s,
  /^hatırlatıcı\s*:\s*(.+)$/is,
  /^(?:لطفاً? )?(?:به من |بهم )?(?:یادآوری کن|یادم بنداز|یادم بینداز) (?:که )?(.+)$/s,
  /^(.+?)(?: را| رو)? (?:به من |بهم )?(?:یادآوری کن|یادم بنداز|یادم بینداز)[.!]?$/s,
  /^(?:bana )?(.+?) (?:bana )?hatırlat[.!]?$/is,
]
const newMeeting = [
  /^(?:please )?(?:schedule|plan|set up|arrange|book) (?:an? )?(?:new )?(?:meeting|call)[\s:,]+(.+)$/is,
  /^(?:new )?meeting (with .+ at \d.*)$/is,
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

const search =
  /^(?:please )?(?:find|search(?: for)?|look for|where is|جستجو(?: کن)?|پیدا کن|bul|ara)[\s:]+(.+?)[?؟.]?$/is

const asksFor = {
  overdue: /overdue|past due|\blate\b|عقب ?افتاده|دیرکرد|گذشته از موعد|سررسید گذشته|gecik/,
  meetings: /\bmeetings?\b|جلسه|toplanti/,
  today: /\btoday|priorit|امروز|اولویت|bugun|oncelik/,
  week: /\bweek\b|هفته|hafta/,
  attention: /attention|توجه|dikkat/,
  own: /\bmy (?:work|tasks|plate)\b|چه کار(?:ی|هایی)? دارم|involves? me|assigned to me|کارهای من|تسک ?های من|به من مربوط|beni ilgilendir|gorevlerim|islerim/,
}

/** The settings ask so, in each language. */
const asksOfRequests = /waiting to confirm|orlek request|در انتظار تایید|درخواست اورلک|onay bekliyor|orlek isteg/

const greeting =
  /^(?:hi|hello|hey|help|what can you do|who are you|سلام|درود|کمک|راهنما(?:یی)?|(?:چه کار\p{L}*|چی|چیکار) (?:بلدی|می ?توانی(?: بکنی)?|می ?تونی(?: بکنی)?)|merhaba|selam|yardim|ne yapabilirsin|neler yapabilirsin)[\s.!?؟]*$/iu

const findFirst = (patterns: RegExp[], text: string) => patterns.map(pattern => pattern.exec(text)?.[1]).find(Boolean)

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
    const { text, time, day: named } = readTime(wanted, timeZone)
    const { title: said, dueDate } = readCapture(text, { today, lists: [] })
    const title = said.replace(leading, '')
    // "Remind me to call Ben" is for tomorrow morning, if this one is over.
    const day = named ?? dueDate ?? today
    const isOver = instantIn(timeZone, day, time).getTime() <= Date.now()
    const payload = { title, day: isOver && !named && !dueDate ? addDays(today, 1) : day, time, time_zone: timeZone }
    return { text: t('I can remind you of it.'), actions: [{ type: 'create_reminder', payload }] }
  }

  if (greeting.test(folded))
    return { text: t('Hello! Ask me “What is due today?”, or say “Remind me tomorrow at 9 to call Ben”.') }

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
    const { text, time = '09:00', day: named } = readTime(planned, timeZone)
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

  const described = findFirst([fromBelow, ...newTask], words)?.replace(/^["“«]([^"“”«»]+)["”»]$/, '$1')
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
