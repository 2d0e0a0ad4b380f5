import type { AssistantQuestion } from '#common/assistant/functions.ts'
import type { AssistantRun } from '#common/assistant/runs.ts'
import { saysNo, saysYes } from '#common/assistant/saysYes.ts'
import type { AssistantSettings } from '#common/assistant/settings/AssistantSettings.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import type { Answer } from '#server/assistant/answer.ts'
import { answerByRules } from '#server/assistant/answerByRules.ts'
import { answerWithModel } from '#server/assistant/answerWithModel.ts'
import { changeProposal } from '#server/assistant/changeProposal.ts'
import { confirmBySaying, findWaiting } from '#server/assistant/confirmProposal.ts'
import { textIn } from '#server/assistant/copy.ts'
import { type LookUp, openLookUp } from '#server/assistant/lookUp.ts'
import { narrowed } from '#server/assistant/narrowed.ts'
import { describeAction, propose } from '#server/assistant/propose.ts'
import { readPreferences } from '#server/assistant/readPreferences.ts'
import { recall, remember } from '#server/assistant/remember.ts'
import { ownSession } from '#server/assistant/sayTo.ts'
import { openModels } from '#server/assistant/shared/models.ts'
import { readAccount } from '#server/core/accounts/accounts.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { checkNewId } from '#server/core/records/fixedId.ts'
import type { Settings } from '#server/core/settings.ts'
import { localize } from '#server/core/text/defineCopy.ts'

/** So much of a conversation reaches the model. */
const MOST_EARLIER = 20

type Message = RecordOf<'AssistantMessage'>

/** The answer to a question has its id, so that there is one at most. */
const answerIdOf = (question: string) => `${question}:assistant`

/** As callers know it. */
async function toRun(c: Reading, message: Message) {
  const { id, assistant_session_id, text, actions, evidence, media, proposal_id, memoryChanges } = message
  const [proposal] = proposal_id ? await c.list('AssistantProposal', { query: { id: proposal_id } }) : []
  // An answer to a plain yes proposes nothing itself.
  const isConfirmed = !actions
  return {
    run: { id: id.replace(/:assistant$/, '') },
    session_id: assistant_session_id,
    result: { answer: text, actions, evidence, media },
    ...(proposal && (isConfirmed ? { confirmed_proposal: proposal } : { proposal })),
    memory_changes: memoryChanges ?? [],
  } satisfies AssistantRun & { session_id: string }
}

/**
 * Answers somebody, and keeps question and answer in their conversation. A question that is sent again has been answered
 * already, or is answered now.
 */
export const openAssistant = (settings: Settings) => {
  const models = openModels(settings)

  return async function runAssistant(input: AssistantQuestion, c: Reading) {
    const { id = crypto.randomUUID(), instruction: text, surface } = input
    const { context = { type: 'workspace', id: null } } = input
    checkNewId(id)
    const [known] = await c.list('AssistantMessage', { query: { id: answerIdOf(id) } })
    if (known) return toRun(c, known)
    const model = await models.begin(c)

    const preferences = await readPreferences(c)
    const account = await readAccount(c.queries, c.caller.account)
    const language = input.language ?? account.language_preference ?? 'en'
    const spoken = languageOf(text, language)
    const session = input.session_id ?? `session-${id}`
    await c.change(async inner => {
      const last_message_at = new Date().toISOString()
      const [own] = await inner.list('AssistantSession', { query: { id: session } })
      if (own) await inner.asSystem.update('AssistantSession', session, { last_message_at })
      else {
        // Notices still lead to what the assistant said of its own accord when that has been deleted.
        const isFromAssistant = session === ownSession(c.caller)
        if (!isFromAssistant) checkNewId(session)
        const title = isFromAssistant ? '' : text.trim().slice(0, 200)
        await inner.asSystem.create('AssistantSession', { id: session, title, last_message_at })
      }
      await inner.asSystem.create('AssistantMessage', {
        id,
        assistant_session_id: session,
        role: 'user',
        text,
        context,
      })
    })

    const inSession = { query: { assistant_session_id: session } }
    const said = await c.list('AssistantMessage', { ...inSession, sort: '-created_date', limit: MOST_EARLIER + 1 })
    const { limitedSince = '' } = preferences
    const earlier = said
      .filter(message => message.id !== id && message.text && message.created_date > limitedSince)
      .toReversed()

    const timeZone = input.time_zone ?? preferences.timeZone
    const { day: today, time } = clockIn(timeZone, new Date())
    const lookUp = openLookUp(c, narrowed(c, preferences), { timeZone, language: spoken })

    async function answer(): Promise<Answer & { confirmed?: RecordOf<'AssistantProposal'> }> {
      const proposal_id = proposedLast(said)
      const waiting = proposal_id ? await findWaiting(c, { proposal_id }) : undefined
      if (waiting && saysYes(text)) return agree(c, waiting, text, spoken)
      if (waiting && saysNo(text)) return { text: textIn(spoken)('All right, I leave it.'), replaced: waiting.id }
      if (!model.isSetUp) {
        const isFirst = !earlier.some(({ role }) => role === 'assistant')
        const isTold = earlier.slice(-6).some(({ text }) => text.includes(noticeIn(spoken)))
        const asked = { text, today, timeZone, language: spoken, context }
        const changed = waiting && (await changeProposal(waiting, asked, lookUp))
        const answered = changed ?? (await answerReply(asked, earlier, lookUp)) ?? (await answerByRules(asked, lookUp))
        return withNotice(await checked(c, answered, spoken), isFirst, isTold, spoken)
      }
      const person = { name: account.full_name, email: c.caller.email }
      const memories = await recall(c, preferences)
      const asking = {
        text,
        earlier,
        context,
        language,
        now: `${today} ${time}`,
        timeZone,
        person,
        memories,
        isSpoken: surface === 'voice',
      }
      return answerWithModel(asking, lookUp, model, c, preferences)
    }
    const answered = await answer()
    return toRun(c, await keep(c, { id, session, language: spoken, answered, preferences, lookUp }))
  }
}

/**
 * The proposal that a yes is about: that of the latest answer, the newest first. "OK, thanks" for another answer agrees to
 * nothing, and a yes that was refused can be said again.
 */
function proposedLast(said: Message[]) {
  const agreeing = new Set(
    said.filter(({ role, text }) => role === 'user' && saysYes(text)).map(({ id }) => answerIdOf(id)),
  )
  return said.find(({ role, id }) => role === 'assistant' && !agreeing.has(id))?.proposal_id
}

type Asked = Parameters<typeof answerByRules>[0]

/** Somebody says what was missing: their request goes on where the assistant has asked for it. */
async function answerReply(asked: Asked, earlier: Message[], lookUp: LookUp): Promise<Answer | undefined> {
  const [request, question] = earlier.slice(-2)
  if (request?.role !== 'user' || question?.proposal_id || !/[?؟]/.test(question?.text ?? '')) return
  const { complete } = await answerByRules({ ...asked, text: request.text }, lookUp)
  const answer = complete && (await answerByRules({ ...asked, text: complete(asked.text.trim()) }, lookUp))
  return answer?.actions ? answer : undefined
}

/** Persian has a script of its own here, and names of either may stand in the other. The rest is told by what the person reads. */
function languageOf(text: string, language: Language): Language {
  const persian = text.match(/\p{Script=Arabic}/gu)?.length ?? 0
  const latin = text.match(/\p{Script=Latin}/gu)?.length ?? 0
  if (language === 'fa') return latin && !persian ? 'en' : 'fa'
  return persian > latin ? 'fa' : language
}

/** What can not be proposed is said instead, such as a reminder for a time that is over. */
async function checked(c: Reading, answer: Answer, language: Language): Promise<Answer> {
  try {
    for (const action of answer.actions ?? []) await describeAction(action, c, language)
    return answer
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    return { text: localize(error.message, language) }
  }
}

const noticeIn = (language: Language) =>
  textIn(language)(
    'No model is set up here, so I go by plain rules: I find and list tasks and meetings, and draft new tasks and reminders.',
  )

/** Says that there is no model when a conversation begins, and where that is why something was not understood. */
function withNotice({ isPuzzled, ...answer }: Answer, isFirst: boolean, isTold: boolean, language: Language): Answer {
  if (!isFirst && (!isPuzzled || isTold)) return answer
  return { ...answer, text: `${answer.text}\n\n${noticeIn(language)}` }
}

/** The person has said yes to what was proposed last. */
async function agree(c: Reading, waiting: RecordOf<'AssistantProposal'>, text: string, language: Language) {
  const t = textIn(language)
  try {
    const confirmed = await confirmBySaying(c, waiting, text)
    const problem = confirmed.executionResult?.problem
    return { text: confirmed.status === 'COMPLETED' ? t('Done.') : (problem ?? t('That did not work.')), confirmed }
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    return { text: localize(error.message, language) }
  }
}

/** Until this transaction is over nobody else answers: it may have been asked twice, or be taken back. */
async function findAnswer(c: Changing, question: string) {
  const id = answerIdOf(question)
  await waitForTurn(c.queries, id)
  return (await c.list('AssistantMessage', { query: { id } }))[0]
}

interface Keeping {
  id: string
  session: string
  language: Language
  answered: Answer & { confirmed?: RecordOf<'AssistantProposal'> }
  preferences: AssistantSettings
  lookUp: ReturnType<typeof openLookUp>
}

/** Stores an answer with all that comes with it, unless the question has got another one in the meantime. */
const keep = (c: Reading, { id, session, language, answered, preferences, lookUp }: Keeping): Promise<Message> =>
  c.change(async c => {
    const { text, actions = [], sources = [], learned = [], forgotten = [], confirmed, replaced } = answered
    const known = await findAnswer(c, id)
    if (known) return known
    const expires_at = new Date().toISOString()
    if (replaced) await c.asSystem.update('AssistantProposal', replaced, { expires_at })
    const proposal = actions.length ? await propose(c, { actions, language, session }) : confirmed
    const memoryChanges: object[] = []
    for (const content of learned) {
      const memory = await remember(c, preferences, { content })
      if (memory) memoryChanges.push({ id: memory.id, content })
    }
    for (const { id } of forgotten.length ? await c.list('AssistantMemory', { query: { id: forgotten } }) : []) {
      await c.remove('AssistantMemory', id)
      memoryChanges.push({ id, forgotten: true })
    }
    return c.asSystem.create('AssistantMessage', {
      id: answerIdOf(id),
      assistant_session_id: session,
      role: 'assistant',
      text,
      evidence: lookUp.evidenceOf(sources),
      media: lookUp.mediaOf(sources),
      memoryChanges,
      proposal_id: proposal?.id,
      ...(actions.length > 0 && { actions: proposal?.actions.map(({ type, title }) => ({ type, title })) }),
    })
  })

/** An empty answer takes the place of the one that is on its way. */
export async function stopAssistant({ id }: { id: string }, c: Changing) {
  const { assistant_session_id } = await c.get('AssistantMessage', id)
  const known = await findAnswer(c, id)
  const stopped = { id: answerIdOf(id), assistant_session_id, role: 'assistant', text: '' } as const
  if (!known) await c.asSystem.create('AssistantMessage', stopped)
  return {}
}
