import {
  amountIn,
  approvalWords,
  atOtherwise,
  isOfRefusal,
  namesTask,
  needsNoApproval,
  otherwiseWords,
} from '#common/automations/process/processWords.ts'
import { wordsOf } from '#common/core/words.ts'

const next =
  '(?:(?:and|و|ve) )?(?:then|after (?:that|him|her|them)|afterwards|finally|next|سپس|بعد از آن|پس از آن|بعد(?! از)|در نهایت|daha sonra|sonra|ardından|son olarak)'
const atNext = new RegExp(`[,،]?(?<!\\s(?:and|و|ve|looks?))\\s+(?=${next}(?!\\p{L}))`, 'iu')
const leadingNext = new RegExp(`^${next}(?!\\p{L})[\\s,،]*`, 'iu')
const condition = /^(?:when(?:ever)?|once|if|as soon as|وقتی|هرگاه|اگر|eğer)\s/iu
const mark = /^(?:[-–•*]|[\d۰-۹]{1,2}[.)])\s+/u

/** "When somebody asks for leave, Cem approves it" tells two things; "if it costs more than 1,000, Cem approves it" only one. */
function splitAtComma(clause: string, isName: (word: string) => boolean, isRefusal: boolean) {
  const at = clause.search(/[,،]\s/)
  const [before, after] = [clause.slice(0, at), clause.slice(at + 1)]
  // Nor does "Cem, Ana and Elif approve".
  if (at < 1 || isRefusal || before.split(/\s+/).every(isName)) return [clause]
  const [isBefore, isAfter] = [before, after].map(part => approvalWords.test(part))
  // "Up to 300 no approval is needed, above that Cem approves."
  if (amountIn(before)) return isAfter && needsNoApproval(before) ? [before, after] : [clause]
  const isTwo = condition.test(clause) || (isAfter ? !isBefore : needsNoApproval(before))
  return isTwo ? [before, after] : [clause]
}

/** "Write to them", "به او بنویس", "ona yaz": somebody is told to do something. */
const orders = new RegExp(
  `^(?:add|assign|book|call|create|email|inform|make|notify|open|order|pay|prepare|schedule|send|tell|text|write)(?!\\p{L})|(?<!\\p{L})(?:بنویس|بفرست|بساز|بده|ایجاد کن|ارسال کن|خبر کن)(?:ید)?$|(?<!\\p{L})(?:yaz|gönder|oluştur|ara|ekle|bildir)$`,
  'iu',
)
const isInQuotes = (before: string) => (before.match(/["“”«»]/g)?.length ?? 0) % 2 === 1

/** "Cem approves, Ana too": she does nothing else, nor does she in "Cem approves the trip, Ana the costs". */
const alike = new Set(wordsOf('too also as well or and both هم نیز یا و de da veya ve'))
const isWithoutVerb = /^\S+ (?:the|an?)(?!\p{L})/iu

/**
 * "Cem approves and Ana orders it" tells two things, and so does "Cem approves, Ana orders it". "Elif and Cem approve" and "he reads and
 * approves it" do not.
 */
function splitAtAnd(clause: string, isName: (word: string) => boolean): string[] {
  for (const { index, 0: and } of clause.matchAll(/[,،]?\s(?:and|و|ve)\s|[,،]\s/giu)) {
    const [before, after] = [clause.slice(0, index), clause.slice(index + and.length)]
    if (isInQuotes(before)) continue
    const isComma = /^[,،]\s$/.test(and)
    const words = before.split(/\s+/)
    const isOfPerson = isName(words[0]!) || (approvalWords.test(before) && words.some(isName))
    const hasOwnPerson =
      (isOfPerson || (!isComma && words.length > 2)) &&
      isName(after.split(/\s/)[0]!) &&
      !isName(words.at(-1)!) &&
      !isWithoutVerb.test(after) &&
      wordsOf(after).some(word => !isName(word) && !alike.has(word))
    const isOrder = (approvalWords.test(before) && namesTask.test(after)) || orders.test(withoutStop(after))
    if (hasOwnPerson || (isOrder && !isComma)) return [before, ...splitAtAnd(after, isName)]
  }
  return [clause]
}

/** "Create the task “Book it”": there is more to it than what the process is about. */
export const asksForTask = (clause: string) => namesTask.test(clause) && orders.test(clause)

function withoutStop(clause: string) {
  let end = clause.length
  while (end && '.!?؟: '.includes(clause[end - 1]!)) end--
  return clause.slice(0, end)
}

/** What follows one after the other, in the words of whoever tells it. */
export const clausesOf = (text: string, isName: (word: string) => boolean) =>
  text
    .split(/(?<=[.!?؟:])\s+|[\n;؛]+/u)
    .map(sentence => sentence.trim().replace(mark, ''))
    .flatMap(sentence => sentence.split(atNext))
    .map(clause => clause.replace(leadingNext, ''))
    .flatMap(clause => clause.split(atOtherwise))
    // What follows it belongs to it.
    .map(clause => clause.replace(otherwiseWords, words => `${words.split(/[,،]/)[0]!.trim()} `))
    .flatMap((clause, at, clauses) => splitAtComma(clause, isName, isOfRefusal(clauses, at)))
    .flatMap(clause => splitAtAnd(clause.trim(), isName))
    .map(clause => withoutStop(clause.trim()))
    .filter(clause => /\p{L}/u.test(clause))
