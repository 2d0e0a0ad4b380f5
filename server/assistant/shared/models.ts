import { z } from 'zod'
import { withoutLastSlashes } from '#common/core/text/withoutLastSlashes.ts'
import '#server/assistant/copy.ts'
import { countAssistantUse } from '#server/admin/shared/countAssistantUse.ts'
import { modelFailed, noModel } from '#server/assistant/errors.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { parseJson, readShort } from '#server/core/outside/readShort.ts'
import type { Settings } from '#server/core/settings.ts'

/** Browsers wait a little longer: see `client/assistant/data.ts`. */
const PATIENCE_MS = 120_000
/** So often a model may look something up before it has to answer. */
const MOST_ROUNDS = 8

/** Something that a model may look up while it thinks. What it throws, the model reads. */
export interface ModelTool<Input extends z.ZodRawShape = z.ZodRawShape> {
  name: string
  description: string
  input: Input
  run: (input: z.output<z.ZodObject<Input>>) => unknown
}
/** For a list of tools that take different things. */
export const modelTool = <Input extends z.ZodRawShape>(tool: ModelTool<Input>) => tool as unknown as ModelTool

interface Question<Answer extends z.ZodObject> {
  /** Who it is, and how it answers. What people have written never stands here. */
  instructions: string
  messages: { role: 'user' | 'assistant'; content: string }[]
  tools?: ModelTool[]
  answer: Answer
}

const replied = z.object({
  choices: z
    .array(
      z.object({
        message: z.looseObject({
          content: z.string().nullish(),
          /** Some say here why they do not answer. */
          refusal: z.string().nullish(),
          tool_calls: z
            .array(z.looseObject({ id: z.string(), function: z.object({ name: z.string(), arguments: z.string() }) }))
            .nullish(),
        }),
      }),
    )
    .min(1),
})
/** Some services name a language in English. */
const languageCodes: Record<string, string | undefined> = { english: 'en', persian: 'fa', turkish: 'tr' }

const heard = z.object({
  text: z.string().trim(),
  language: z
    .string()
    .nullish()
    .transform(name => languageCodes[name?.toLowerCase() ?? ''] ?? (/^[a-z]{2,3}$/.test(name ?? '') ? name : null)),
  segments: z.array(z.object({ start: z.number(), end: z.number(), text: z.string().trim() })).nullish(),
})

/** Some put what they write between three strokes. */
const readJson = (text: string) => parseJson(text.replace(/^\s*```(?:json)?|```\s*$/g, ''))

/** What a model reads of a call. */
async function runTool({ input, run }: ModelTool, given: unknown) {
  const { data, error } = z.object(input).safeParse(given)
  if (!data) return z.prettifyError(error)
  try {
    return await run(data)
  } catch (reason) {
    if (reason instanceof Refusal) return reason.message
    throw reason
  }
}

type Service = Pick<
  Settings,
  'ASSISTANT_URL' | 'ASSISTANT_KEY' | 'ASSISTANT_MODEL' | 'ASSISTANT_SPEECH_MODEL' | 'ASSISTANT_VOICE_MODEL'
>

/**
 * The only way to models for language, speech and voice: whatever server `ASSISTANT_URL` names. They take their time, so
 * nobody asks them within a transaction.
 */
export function openModels(settings: Service) {
  const { ASSISTANT_URL, ASSISTANT_KEY, ASSISTANT_MODEL, ASSISTANT_SPEECH_MODEL, ASSISTANT_VOICE_MODEL } = settings

  async function call(path: string, body: FormData | object, signal = AbortSignal.timeout(PATIENCE_MS)) {
    if (!ASSISTANT_URL) throw noModel()
    const isForm = body instanceof FormData
    const answer = await fetch(`${withoutLastSlashes(ASSISTANT_URL)}${path}`, {
      method: 'POST',
      headers: {
        ...(ASSISTANT_KEY && { authorization: `Bearer ${ASSISTANT_KEY}` }),
        ...(!isForm && { 'content-type': 'application/json' }),
      },
      body: isForm ? body : JSON.stringify(body),
      signal,
    }).catch(error => {
      console.error('A model can not be reached:', error)
      throw modelFailed()
    })
    if (answer.ok) return readShort(answer.body).catch(() => '')
    console.error(`A model refused ${path} with ${answer.status}`) // its words may repeat the key
    throw modelFailed()
  }

  /** Without one, callers go by plain rules, and say so. */
  const isSetUp = !!ASSISTANT_URL
  const model = {
    isSetUp,

    /** What a model says to this, in the form that is asked for. */
    async ask<Answer extends z.ZodObject>({ instructions, messages, tools = [], answer }: Question<Answer>) {
      const said: object[] = [{ role: 'system', content: instructions }, ...messages]
      const last: ModelTool = {
        name: 'answer',
        description: 'Gives your final answer. Always end with this.',
        input: answer.shape,
        run: () => undefined,
      }
      const functions = [...tools, last].map(({ name, description, input }) => ({
        type: 'function',
        function: { name, description, parameters: z.toJSONSchema(z.object(input), { io: 'input' }) },
      }))
      // Whoever asks waits as long for the whole answer, with all that is looked up for it.
      const signal = AbortSignal.timeout(PATIENCE_MS)
      let plainWords = 0
      for (let round = 0; round < MOST_ROUNDS; round++) {
        const isLast = round === MOST_ROUNDS - 1
        const tool_choice = isLast ? { type: 'function', function: { name: last.name } } : 'required'
        const request = { model: ASSISTANT_MODEL, messages: said, tools: functions, tool_choice }
        const { data } = replied.safeParse(parseJson(await call('/chat/completions', request, signal)))
        if (!data) throw modelFailed()
        const { message } = data.choices[0]!
        said.push({ role: 'assistant', ...message })
        const calls = message.tool_calls ?? []
        if (!calls.length) {
          // Some write the answer down instead of calling for it, and some go on in plain words when they are told.
          const words = message.content || message.refusal || ''
          const { data: written } = answer.safeParse(readJson(words))
          if (written) return written
          if (plainWords++) {
            const { data: plain } = answer.safeParse({ [Object.keys(answer.shape)[0]!]: words })
            if (plain) return plain
            throw modelFailed()
          }
          said.push({ role: 'user', content: 'Answer with the function "answer".' })
        }
        for (const { id, function: called } of calls) {
          const input = readJson(called.arguments || '{}')
          if (called.name === last.name) {
            const final = answer.safeParse(input)
            if (final.success) return final.data
            said.push({ role: 'tool', tool_call_id: id, content: JSON.stringify(z.prettifyError(final.error)) })
            continue
          }
          const tool = tools.find(({ name }) => name === called.name)
          const result = tool ? await runTool(tool, input) : 'There is no such function.'
          said.push({ role: 'tool', tool_call_id: id, content: JSON.stringify(result ?? null) })
        }
      }
      throw modelFailed()
    },
  }

  return {
    isSetUp,

    /**
     * Whatever the assistant does for somebody begins here, by itself or when they ask, also where it goes by plain rules: it is
     * counted, and refused if the owner of their workspace does not let it answer. `goesOn`: with what has been counted.
     */
    async begin(c: Pick<Reading, 'caller' | 'change'>, { goesOn }: { goesOn?: boolean } = {}) {
      await countAssistantUse(c, goesOn)
      return model
    },

    /**
     * What is said in a sound file, and when. The service goes by the ending of its name, and by what was said before it.
     */
    async transcribe(audio: Blob, fileName: string, language?: string, before?: string) {
      const form = new FormData()
      form.append('model', ASSISTANT_SPEECH_MODEL)
      form.append('response_format', 'verbose_json')
      if (language && language !== 'auto') form.append('language', language)
      if (before) form.append('prompt', before)
      form.append('file', audio, fileName)
      const { data } = heard.safeParse(parseJson(await call('/audio/transcriptions', form)))
      if (!data) throw modelFailed()
      return data
    },

    /** Connects a browser with a voice, for work that has begun: it offers a connection, and gets the answer. */
    async openVoice(offer: string, session: object) {
      const form = new FormData()
      form.append('sdp', offer)
      form.append('session', JSON.stringify({ type: 'realtime', model: ASSISTANT_VOICE_MODEL, ...session }))
      return call('/realtime/calls', form)
    },
  }
}
export type Models = ReturnType<typeof openModels>
export type Model = Awaited<ReturnType<Models['begin']>>

/** For what nobody can do by plain rules: people hear at once that no model is there. */
export function requireModel({ isSetUp }: Pick<Models, 'isSetUp'>) {
  if (!isSetUp) throw noModel()
}
