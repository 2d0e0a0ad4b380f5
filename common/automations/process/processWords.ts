import { parseAmountIn } from '#common/automations/process/parseProcessAmount.ts'
import type { StepCondition } from '#common/automations/process/processPlan.ts'
import type { Language } from '#common/core/text/language.ts'
import { wordsOf } from '#common/core/words.ts'

/** These words, but no longer ones in which they stand. */
export const wholeWord = (words: string, flags = 'iu') => new RegExp(`(?<!\\p{L})(?:${words})(?!\\p{L})`, flags)

// A customer who signs something approves nothing of the team's.
const agrees =
  '(?<!(?:customer|client|supplier|tenant|guest|visitor|employee|every(?:body|one))s? )(?:says? yes(?!\\p{L})|(?:agrees?|signs?)(?=(?: (?:to )?it)?(?:,|$)))'
export const approvalWords = new RegExp(
  `approv|sign(s|ed)? off|confirm|(?<!\\p{L})${agrees}|تأیید|تایید|موافقت|تصویب|onay`,
  'iu',
)
const noApproval =
  /(?<!\p{L})(?:nobody|no one) (?:has to|needs to|must) approve|(?<!\p{L})no approval|approval is not|بدون (?:تأیید|تایید)$|(?:تأیید|تایید) (?:لازم|نیاز) ن|نیازی? به (?:تأیید|تایید) ن|onay\p{L}* gerek(?:mez|miyor|li değil| yok)|onaysız$/iu
/** "Up to 300 nobody has to approve": no step is made of that, unless somebody approves in the same breath. */
export const needsNoApproval = (clause: string) =>
  noApproval.test(clause) && !approvalWords.test(clause.replace(noApproval, ''))

const refused =
  /^(?:if|when|once)(?: \p{L}+){0,4} (?=(?:refused|rejected|declined)(?!\p{L})|(?:refuses?|rejects?|declines?)(?!\p{L}| (?:an?|the|to|his|her|their|our)(?!\p{L})))|^(?:اگر|وقتی) [^\d۰-۹،,]*(?=رد (?:شد|شود|کند|کرد)|نپذیر)|^[^,]*(?=(?:redded|reddet)\p{L}*(?:rse|irse|ırsa|ise))/iu
const request = wholeWord('requests?|application|درخواست|talep|talebi|başvuru|başvurusu')
const approver = new Set(
  wordsOf(
    'if when once it this that he she they the a is was gets has been somebody someone anybody anyone boss manager اگر وقتی او آن آن‌ها را این کسی مدیر رئیس eğer o bu biri müdür patron yönetici',
  ),
)
/**
 * "If it is refused", after somebody was to approve: whoever has asked hears of that, and the process ends. What customers or a bank refuse
 * is something else.
 */
export function isOfRefusal(clauses: readonly string[], at: number) {
  const said = refused.exec(clauses[at]!)?.[0]
  const approvals = clauses.slice(0, at).filter(each => approvalWords.test(each))
  if (said === undefined || !approvals.length) return false
  const known = new Set(approvals.flatMap(wordsOf))
  return request.test(said) || wordsOf(said).every(word => approver.has(word) || known.has(word))
}
export const formWords = wholeWord('form|forms|fills? (?:in|out)|questionnaire|فرم|پرسشنامه|formu|formunu')

export const namesTask = wholeWord('tasks?|تسک|تسکی|görev')

const waits = wholeWord('waits?|صبر|منتظر|bekle(?:r|nir|nsin|yin|yelim)?')
const spans = wholeWord('minutes?|hours?|days?|weeks?|months?|دقیقه|ساعت|روز|هفته|ماه|dakika|saat|gün|hafta|ay')
/** "Wait 14 days": nobody does anything then. */
export const isWait = (clause: string) => waits.test(clause) && spans.test(clause)

const whoever = wholeWord(
  'whoever|(?:some|any|every)(?:body|one)|employees?|staff|colleagues?|people|کسی|هر ?کس|هر ?کسی|کارمند|همکار|متقاضی|biri|isteyen|çalışan|personel',
)
const asks = wholeWord(
  'needs?|wants?|asks? for|requests?|applies|fills?|says? (?:what|which|how|why|when|where|whether)|attach(?:es)?|form|formu|فرم|لازم دارد|نیاز دارد|می‌خواهد|درخواست (?:دارد|می‌دهد|می‌کند)|پر (?:کند|می‌کند)|isteyen|ister|talep eder|doldurur',
)
/** "Purchase request: whoever needs something fills in the amount" says what the first form is for. */
export const isHeaded = (text: string) => /^[^.!?؟:\n]+(?::\s|\n)/u.test(text.trim())
export const fillsFirstForm = (clause: string) =>
  whoever.test(clause.split(/\s+/).slice(0, 3).join(' ')) && asks.test(clause)

/** It begins with a name, and yet that is no person here, or not who does it: "Mark it as paid", "Elif'e haber ver", "رضا را خبر کن". */
export const isAboutName = (clause: string) =>
  /^\S+(?:['’]| (?:the|an?|it|them|this|that|all|each|every|را)(?!\p{L}))|ه (?:می‌)?شود$/iu.test(clause)

/** Where a task is to lie: "in Trips", "in the list “New trips”", "در لیست سفرها", "Geziler listesinde". */
const listSaid =
  /(?<!\p{L})(?:in(?: the)?(?: new)?(?: list)?|در لیست) (?:["“«]([^"“”«»]+)|(\p{Lu}[\p{L}\p{N}-]*(?: \p{Lu}[\p{L}\p{N}-]*)*|[\u0600-\u06ff\u200c]+))|(?:["“]([^"“”]+)["”]|(?<![\p{L}\p{N}-])(\p{Lu}[\p{L}\p{N}-]*)) listesin/u
export const listIn = (clause: string) => listSaid.exec(clause)?.slice(1).find(Boolean)?.trim()

/** Says at the beginning of a clause that it is about all that the one before leaves out. */
const others = 'otherwise|or else|وگرنه|در غیر این ?صورت|aksi (?:halde|takdirde)'
export const otherwiseWords = new RegExp(`^(?:${others}|yoksa|değilse)(?!\\p{L})[\\s,،]*`, 'iu')
export const atOtherwise = new RegExp(
  `[,،]?\\s+(?:(?:and|و|ve)\\s+)?(?=(?:${others})(?!\\p{L}))|[,،]\\s*(?=(?:yoksa|değilse)(?!\\p{L}))`,
  'iu',
)
/** Somebody does something in it, and does not only stand there by their name. */
export const taskVerbs =
  /(?<!\p{L})(?:is|are|it|gets?|will|can|شود|می‌شود|کند|می‌کند|دهد|می‌دهد)(?!\p{L})|[ıiuü][ln][ıiuü]r(?!\p{L})|enir(?!\p{L})/iu

const comparisons: readonly (readonly [Exclude<StepCondition, 'always'>, RegExp])[] = [
  ['at_most', wholeWord('at most|up to|no more than|or less|حداکثر|یا کمتر|en fazla|en çok')],
  [
    'at_least',
    wholeWord(
      'at least|from(?=\\s*[€$£₺]?[\\d۰-۹])|or more|and more|حداقل|دست‌کم|دست کم|یا بیشتر|به بالا|en az|ve üzeri',
    ),
  ],
  ['below', wholeWord('below|under|less than|زیر|کمتر از|کم‌تر از|altında(?:ysa)?|altı')],
  [
    'above',
    wholeWord(
      'above|over|more than|exceeds?|بالای|بیش از|بیشتر از|üzerinde(?:yse)?|üstünde(?:yse)?|üzeri|fazla(?:ysa)?|aşarsa',
    ),
  ],
]

const digits = '[\\d۰-۹٠-٩][\\d۰-۹٠-٩,.٬٫]{0,30}'
const thousands = 'thousand|k|هزار|bin'
const millions = 'million|میلیون|milyon'
const amount = new RegExp(
  `(?:(${digits})|(?<!\\p{L})(?:a|one|یک|bir))?\\s*(?<!\\p{L})(?:(${thousands})|(${millions}))(?!\\p{L})|(${digits})`,
  'iu',
)

/** What stands behind an amount and belongs to it. */
const ending =
  /^[\s,،]*(?:(?:[€$£₺]|(?:euros?|eur|usd|gbp|dollars?|liras?|liradan|tl|avro|tomans?|تومان|ریال|یورو|دلار|on|or more|or less|and more|ise|ve üzeri|یا بیشتر|یا کمتر|به بالا|بود|باشد)(?!\p{L}))[\s,،]*)+/iu
const beginning = wholeWord('if|when|اگر|وقتی|eğer')

/** "a thousand", "12.000" in Turkish, "۵ میلیون". */
function readAmount([, counted, isThousand, isMillion, plain]: RegExpExecArray, language: Language) {
  const typed = (counted ?? plain ?? '1').replace(/[.,٬٫]$/, '')
  const number = parseAmountIn(language, typed)
  return number === null ? null : number * (isThousand ? 1000 : isMillion ? 1_000_000 : 1)
}

/** The amount by which something is decided, if the words say how it compares. */
export function amountIn(clause: string, language: Language = 'en') {
  const found = amount.exec(clause)
  const [condition, words] = (found && comparisons.find(([, words]) => words.test(clause))) ?? []
  if (!found || !condition || !words) return
  const end = found.index + found[0].length
  const others = clause.replace(words, word => ' '.repeat(word.length))
  const after = others.slice(end).replace(ending, ' ')
  const before = others.slice(0, found.index)
  const begin = before.search(beginning)
  return {
    condition,
    threshold: readAmount(found, language),
    /** What is left of the clause without it. */
    rest: `${begin < 0 ? before : before.slice(0, begin)} ${after}`.replace(/[€$£₺]/g, ' '),
  }
}
