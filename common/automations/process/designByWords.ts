/*
 * Turns a free-text description into a draft plan by matching words, clause by clause. The first
 * clause normally gives the title; the rest are walked in order and become a step, a note on what
 * is left out, or the answer to who does an earlier step. Two values are carried through that
 * walk: the amount condition last in force, which an "otherwise" reverses, and the amount for
 * which nobody has to approve, which is applied to the approvals after the loop. The checks inside
 * the loop depend on their order, since an early match skips the later ones. Questions are
 * gathered last, from the finished steps.
 */
import { asksForTask, clausesOf } from '#common/automations/process/clausesOf.ts'
import { textIn } from '#common/automations/process/copy.ts'
import { openNames } from '#common/automations/process/openNames.ts'
import { stepQuestions } from '#common/automations/process/planQuestions.ts'
import { oppositeDecision } from '#common/automations/process/processDecision.ts'
import type { ProcessPlan, ProcessStep } from '#common/automations/process/processPlan.ts'
import {
  amountIn,
  approvalWords,
  fillsFirstForm,
  formWords,
  isAboutName,
  isHeaded,
  isOfRefusal,
  isWait,
  listIn,
  namesTask,
  needsNoApproval,
  otherwiseWords,
  taskVerbs,
  wholeWord,
} from '#common/automations/process/processWords.ts'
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

/** Whoever pastes a whole book gets a plan of how it begins. */
const MOST_CLAUSES = 50
/**
 * Applied to the finished steps, not to the clauses: one clause with three approvers uses up three
 * of these.
 */
const MOST_STEPS = 12
/**
 * The notes on what was left out stand first in the list, so this cut drops questions about steps
 * before them.
 */
const MOST_QUESTIONS = 8

/**
 * The language matters for Turkish, where a small "i" becomes "İ".
 */
const capitalized = (text: string, language: Language) => text.charAt(0).toLocaleUpperCase(language) + text.slice(1)
const shortened = (text: string) => (text.length > 100 ? `${text.slice(0, 99)}…` : text)

/** What a task is called of which nobody says more than that there is one. */
const taskWords = new Set(
  wordsOf(
    'a the new task tasks is are create created make made add added open opened in to list one تسک تسکی یک وظیفه ساخته ایجاد شود می‌شود باز در لیست bir görev görevi açılır oluşturulur açılsın listesinde listesine',
  ),
)
/**
 * Group 1 is the text between the marks, which becomes the label of a task.
 */
const quoted = /[“"«]([^“"«”»]{1,200})[”"»]/u

/**
 * Returns an empty string for a task clause that holds nothing but task words and the name of its
 * list, such as "görev açılır". The caller then falls back to the title of the process.
 */
function labelOf(clause: string, kind: ProcessStep['kind'], listName = '') {
  const said = kind === 'task' && quoted.exec(clause)?.[1]
  if (said) return said
  const places = wordsOf(listName)
  const isNamed = kind !== 'task' || wordsOf(clause).some(word => !taskWords.has(word) && !places.includes(word))
  if (!isNamed) return ''
  const words = clause.split(/\s+/).filter(word => !/^[,،]?$/.test(word))
  // "Elif approves first" becomes "Elif approves": the order is already told by the place of the
  // step.
  if (/^(?:first|ابتدا|önce)$/i.test(words.at(-1) ?? '')) words.pop()
  return words.join(' ').replace(/[,،]$/, '')
}

/**
 * Approval words win where both kinds occur. Undefined means that neither does, and the caller
 * then looks at the neighbouring clause before it settles for a task.
 */
const kindOf = (clause: string) =>
  approvalWords.test(clause) ? 'approval' : formWords.test(clause) ? 'form' : undefined

/**
 * The threshold stays and the comparison turns: above 1000 becomes at_most 1000, so no amount
 * falls into both branches or between them.
 */
const opposite = ({ condition, threshold }: Pick<ProcessStep, 'condition' | 'threshold'>) => ({
  condition: condition === 'always' ? condition : oppositeDecision[condition],
  threshold,
})

/** Stands around a name where somebody only says who it is. */
const besides = new Set(wordsOf('is it the a by ask this that he she who است را با این آن او o bu dir dır onu'))

/** "The boss is Cem", or only "Cem", says of an earlier step who does it. */
function answerFor(steps: readonly ProcessStep[], clause: string, names: readonly string[]) {
  // What remains has to occur in the label of the step. "Patron Cem" leaves "patron", which is
  // found in "Patron onaylar"; a bare "Cem" leaves nothing and so fits the first step that still
  // lacks a person.
  const others = wordsOf(clause).filter(word => !names.includes(word) && !besides.has(word))
  return steps.find(
    ({ kind, email, label }) => kind !== 'task' && !email && others.every(word => wordsOf(label).includes(word)),
  )
}

/**
 * Makes a plan of what somebody tells, by the words that it is told with. What stays unclear, it asks; `isGuided`, it also asks for
 * what is quickly chosen.
 */
export function designByWords(
  description: string,
  language: Language,
  { people, lists }: Known,
  isGuided = false,
): ProcessPlan {
  const t = textIn(language)
  const names = openNames(people)
  // A list with a blank name is dropped here, so it can't be matched.
  const places = lists.flatMap(({ id, name }) =>
    name.trim() ? { id, name, words: wholeWord(name.trim().replace(/[^\p{L}\p{N}\s]/gu, '.')) } : [],
  )
  // What a list is called does not say what it is about.
  const starter = processStarter(
    places.reduce((text, { words }) => text.replace(words, ''), description),
    language,
  )
  const clauses = clausesOf(description, names.isName).slice(0, MOST_CLAUSES)
  // A first clause that passes this is kept as a step and not used as the title.
  const isStep = (clause: string) => approvalWords.test(clause) || !!amountIn(clause) || asksForTask(clause)
  // The first sentence says what it is about, unless something is done in it.
  const [first, ...others] = clauses
  const [second] = others
  // In "Purchase request: whoever needs something fills in the amount", the second clause
  // describes the form that begins the process anyway, so it becomes no step. If it names a known
  // person, it stays one.
  const isFirstForm =
    second && isHeaded(description) && fillsFirstForm(second) && !isStep(second) && !names.find(second).length
  const told = first && isStep(first) ? clauses : others.slice(isFirstForm ? 1 : 0)

  const title = starter?.title ?? (first && !isStep(first) ? shortened(capitalized(first, language)) : t('Request'))

  const steps: ProcessStep[] = []
  const leftOut: string[] = []
  let taskListName: string | undefined
  // Undefined after a clause without an amount, so a later "otherwise" has nothing to reverse.
  let decision: Pick<ProcessStep, 'condition' | 'threshold'> | undefined
  /** For what nobody has to approve anything. */
  let free: typeof decision
  for (const [at, said] of told.entries()) {
    // Without an amount before it, "otherwise" is merely removed from the clause.
    const isOther = !!decision && otherwiseWords.test(said)
    const clause = said.replace(otherwiseWords, '')
    // Checked before amounts are read, so that "at least 14 days" doesn't become a threshold.
    // Skipping leaves the decision as it was.
    if (isWait(clause) && !kindOf(clause) && !asksForTask(clause)) {
      leftOut.push(t('Processes do not wait, so this is left out: “{0}”', shortened(capitalized(clause, language))))
      continue
    }
    if (isOfRefusal(told, at)) {
      leftOut.push(
        t('A refusal ends the process, and whoever has asked is told. So this is left out: “{0}”', shortened(clause)),
      )
      continue
    }
    const named = names.find(clause)
    // "Up to 300 nobody has to approve it, otherwise Elif signs" adds no step here but stores
    // at_most 300, from which the next clause gets above 300. Where several clauses say so, the
    // first one counts for the approvals without a condition.
    if (needsNoApproval(clause) && !named.length) {
      decision = amountIn(clause, language)
      free ??= decision
      continue
    }
    // "Above 1,000 the director approves it, otherwise the team lead."
    const beside = isOther ? told[at - 1] : otherwiseWords.test(told[at + 1] ?? '') && told[at + 1]
    // A clause without a verb of its own borrows the approval or form from its partner, before or
    // after it. A task verb prevents that: "otherwise it is ordered" stays a task.
    const kind = kindOf(clause) ?? ((beside && !taskVerbs.test(clause) && kindOf(beside)) || 'task')
    // Has to come before a step is made, or "The boss is Cem" would become a task. It fills in the
    // earlier step in place.
    const answered = kind === 'task' && named[0] && answerFor(steps, clause, named[0].names)
    if (answered) {
      answered.email = named[0]!.email
      continue
    }
    const limit = amountIn(clause, language)
    // An amount in the clause itself wins over the reversed one.
    const { condition = 'always', threshold = null } = limit ?? (isOther ? opposite(decision!) : {})
    decision = condition === 'always' ? undefined : { condition, threshold }
    const [place, another] = places.filter(({ words }) => words.test(clause))
    // The quoted title is taken out first, so that its words are not read as the name of a list.
    const newList = kind === 'task' && !place && namesTask.test(clause) ? listIn(clause.replace(quoted, '')) : undefined
    taskListName ??= newList
    const label = labelOf(limit?.rest ?? clause, kind, place?.name ?? newList) || title
    const step: ProcessStep = {
      ...newProcessStep(kind, language),
      label: shortened(capitalized(label, language)),
      condition,
      threshold,
    }
    // The list is set when exactly one known list is named; with two it stays open.
    if (kind === 'task') {
      // "Cem orders it", but not "Write to Cem".
      const isDoer = named.length === 1 && names.isName(clause.split(/\s/)[0]!) && !isAboutName(clause)
      steps.push({ ...step, ...(isDoer && { email: named[0]!.email }), ...(place && !another && { listId: place.id }) })
    }
    // Where several approve, each of them has to.
    else if (kind === 'approval' && named.length) steps.push(...named.map(({ email }) => ({ ...step, email })))
    else steps.push({ ...step, ...(named.length === 1 && { email: named[0]!.email }) })
  }
  // "Cem approves. Below 50 no approval is needed."
  if (free)
    for (const step of steps)
      if (step.kind === 'approval' && step.condition === 'always') Object.assign(step, opposite(free))
  // Unguided, a task without a list raises no question.
  const asked = steps.filter(({ kind }) => isGuided || kind !== 'task')
  const questions = [...leftOut, ...asked.flatMap(step => stepQuestions(step, language))]
  // The plan needs at least one step to be valid, so a placeholder task goes in together with the
  // question that replaces it.
  if (!steps.length) {
    steps.push(newProcessStep('task', language))
    questions.push(t('What happens after somebody has sent the form?'))
  }
  return nameAmountField({
    title,
    language,
    amountLabel: starter?.amountLabel ?? t('Amount'),
    fields: starter?.fields ?? requestDetails(language),
    steps: steps.slice(0, MOST_STEPS),
    questions: questions.slice(0, MOST_QUESTIONS),
    ...(taskListName && { taskListName }),
  })
}
