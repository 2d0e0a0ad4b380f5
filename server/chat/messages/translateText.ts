import { z } from 'zod'
import type { translateChatText } from '#common/chat/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import { notTranslated, translationNotConfigured } from '#server/chat/errors.ts'
import { parseJson, readShort } from '#server/core/outside/readShort.ts'
import type { Settings } from '#server/core/settings.ts'

const PATIENCE_MS = 20_000
const answered = z.object({ translatedText: z.string().trim().min(1) })

const failed = () => notTranslated()

/** Hands a text to the service that the server's owner has chosen. */
export const openTranslator =
  ({ TRANSLATOR, TRANSLATOR_KEY }: Pick<Settings, 'TRANSLATOR' | 'TRANSLATOR_KEY'>) =>
  async ({ text, targetLanguage }: InputOf<typeof translateChatText>) => {
    if (!TRANSLATOR) throw translationNotConfigured()
    const body = { q: text, source: 'auto', target: targetLanguage, format: 'text', api_key: TRANSLATOR_KEY }
    const answer = await fetch(TRANSLATOR, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(body),
      signal: AbortSignal.timeout(PATIENCE_MS),
    }).catch(() => {
      throw failed()
    })
    const said = answer.ok ? await readShort(answer.body).catch(() => '') : ''
    const { data } = answered.safeParse(parseJson(said))
    if (!data) throw failed()
    return { translation: data.translatedText }
  }
