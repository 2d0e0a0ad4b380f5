import { textIn } from '#common/automations/process/copy.ts'
import { parseProcessAmount } from '#common/automations/process/parseProcessAmount.ts'
import {
  hasDecision,
  type ProcessPlan,
  type ProcessStep,
  type StepCondition,
} from '#common/automations/process/processPlan.ts'
import {
  nameAmountField,
  newProcessStep,
  processStarter,
  requestDetails,
} from '#common/automations/process/startProcess.ts'
import type { Language } from '#common/core/text/language.ts'
import { wordsOf } from '#common/core/words.ts'

interface Known {
  people: readonly { email: string; full_name?: string | null }[]
  lists: readonly { id: string; name: string }[]
}

const word = (words: string, flags = 'iu') => new RegExp(`(?<!\\p{L})(?:${words})(?!\\p{L})`, flags)

const approval = /approv|sign(s|ed)? off|confirm|تأیید|تایید|موافقت|تصویب|onay/iu
const form = word('form|forms|fills? (?:in|out)|questionnaire|فرم|پرسشنامه|formu|formunu')
const next = '(?:and )?then|after that|afterwards|finally|سپس|بعد از آن|پس از آن|در نهایت|sonra|ardından|son olarak'

const conditions: readonly (readonly [Exclude<StepCondition, 'always'>, RegExp])[] = [
  ['at_least', word('at least|from|حداقل|دست‌کم|دست کم|en az')],
  ['below', word('below|under|less than|up to|زیر|کمتر از|کم‌تر از|altında|altındaysa|altı')],
  ['above', word('above|over|more than|exceeds?|بالای|بیش از|بیشتر از|üzerinde|üzerindeyse|üstünde|üzeri|fazla|aşarsa')],
]

const digits = '[\\d۰-۹٠-٩][\\d۰-۹٠-٩,.٬٫]*'
const thousands = 'thousand|k|هزار|bin'
const millions = 'million|میلیون|milyon'
const amount = new RegExp(
  `(?:(${digits})|(?<!\\p{L})(?:a|one|یک|bir))?\\s*(?<!\\p{L})(?:(${thousands})|(${millions}))(?!\\p{L})|(${digits})`,
  'iu',
)

/** What stands around an amount, and says nothing of what is done. */
const besides = word('euros?|dollars?|liras?|tomans?|تومان|ریال|یورو|دلار|tl|avro|first|ابتدا|önce|ise', 'giu')

/** "a thousand", "12.000" in Turkish, "۵ میلیون". */
function readAmount(clause: string, language: Language) {
  const found = amount.exec(clause)
  if (!found) return
  const [text, counted, isThousand, isMillion, plain] = found
  const typed = (counted ?? plain ?? '1').replace(/[.,٬٫]$/, '')
  const grouped = language === 'tr' ? typed.replaceAll('.', ',').replace(/,(?!\d{3}(\D|$))/, '.') : typed
  const number = parseProcessAmount(grouped)
  return { text, threshold: number === null ? null : number * (isThousand ? 1000 : isMillion ? 1_000_000 : 1) }
}

function withoutStop(clause: string) {
  let end = clause.length
  while (end && '.!?؟ '.includes(clause[end - 1]!)) end--
  return clause.slice(0, end)
}

/** What follows one after the other, in the words of whoever tells it. */
function clausesOf(text: string) {
  const starts = new RegExp(`[,،]?\\s+(?=(?:${next})(?!\\p{L}))`, 'iu')
  return text
    .split(/(?<=[.!?؟])\s+|[\n;؛]+/u)
    .flatMap(sentence => sentence.split(starts))
    .flatMap(clause => {
      // "When somebody asks for leave, Cem approves it."
      const at = clause.search(/[,،]\s/)
      const isTwo = at > 0 && approval.test(clause.slice(at)) && !approval.test(clause.slice(0, at))
      return isTwo && !amount.test(clause.slice(0, at)) ? [clause.slice(0, at), clause.slice(at + 1)] : [clause]
    })
    .map(clause => clause.trim().replace(new RegExp(`^(?:${next})(?!\\p{L})[\\s,،]*`, 'iu'), ''))
    .map(withoutStop)
    .filter(clause => /\p{L}/u.test(clause))
}

/** Somebody of whom one of the names stands there, or the address. */
function findPerson(clause: string, people: Known['people']) {
  const words = new Set(wordsOf(clause))
  const scored = people.map(person => {
    if (clause.toLowerCase().includes(person.email.toLowerCase())) return { person, score: 10 }
    return { person, score: wordsOf(person.full_name ?? '').filter(name => name.length > 1 && words.has(name)).length }
  })
  const most = Math.max(0, ...scored.map(({ score }) => score))
  const found = most ? scored.filter(({ score }) => score === most) : []
  return found.length === 1 ? found[0]!.person : undefined // of two with one name, the person chooses
}

const capitalized = (text: string, language: Language) => text.charAt(0).toLocaleUpperCase(language) + text.slice(1)
const shortened = (text: string) => (text.length > 100 ? `${text.slice(0, 99)}…` : text)

/** Makes a plan of what somebody tells, by the words that it is told with. What stays unclear, it asks. */
export function designByWords(description: string, language: Language, { people, lists }: Known): ProcessPlan {
  const t = textIn(language)
  const questions: string[] = []
  const clauses = clausesOf(description)
  const isStep = (clause: string) =>
    approval.test(clause) || conditions.some(([, words]) => words.test(clause) && amount.test(clause))
  // The first sentence says what it is about, unless something is done in it.
  const told = clauses.length > 1 && clauses[0] && !isStep(clauses[0]) ? clauses.slice(1) : clauses.filter(isStep)

  const steps = told.slice(0, 12).map((clause): ProcessStep => {
    const kind = approval.test(clause) ? 'approval' : form.test(clause) ? 'form' : 'task'
    const step = newProcessStep(kind, language)
    const [condition, words] = conditions.find(([, words]) => words.test(clause)) ?? []
    const limit = words && readAmount(clause, language)
    const rest = limit ? clause.replace(limit.text, ' ').replace(words!, ' ').replace(besides, ' ') : clause
    const label =
      shortened(capitalized(rest.replace(/^[\s,،€$£]+|[\s,،]+$/gu, '').replace(/\s+/g, ' '), language)) || step.label
    const email = kind === 'task' ? undefined : findPerson(clause, people)?.email
    const named = lists.filter(
      ({ name }) => name.trim() && word(name.trim().replace(/[^\p{L}\p{N}\s]/gu, '.')).test(clause),
    )
    if (kind !== 'task' && !email) questions.push(t('Who is it: “{0}”?', label))
    if (limit && limit.threshold === null) questions.push(t('From which amount on: “{0}”?', label))
    return {
      ...step,
      label,
      ...(email && { email }),
      ...(kind === 'task' && named.length === 1 && { listId: named[0]!.id }),
      ...(limit && { condition: condition!, threshold: limit.threshold }),
    }
  })
  if (!steps.length) {
    steps.push(newProcessStep('task', language))
    questions.push(t('What happens after somebody has sent the form?'))
  }
  const starter = processStarter(description, language)
  const plan: ProcessPlan = {
    title: starter?.title ?? shortened(clauses[0] ?? description.trim()),
    language,
    amountLabel: starter?.amountLabel ?? t('Amount'),
    fields: starter?.fields ?? requestDetails(language),
    steps,
    questions: questions.slice(0, 8),
  }
  return hasDecision(plan) ? nameAmountField(plan) : plan
}
