import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { json } from 'node:stream/consumers'
import { expect, onTestFinished, test } from 'vitest'
import { openTranslator } from '#server/chat/messages/translateText.ts'

test('a text is translated by the service that is set, and whoever asks hears why it is not', async () => {
  const service = createServer(async (request, response) => {
    const { q, target, api_key } = (await json(request)) as Record<string, string>
    if (q === 'broken') response.writeHead(500).end('<html>')
    else if (q === 'endless') response.end(JSON.stringify({ translatedText: 'x'.repeat(5_000_000) }))
    else response.end(JSON.stringify({ translatedText: `${target} ${q} ${api_key}` }))
  }).listen(0)
  onTestFinished(() => void service.close())
  const TRANSLATOR = `http://127.0.0.1:${(service.address() as AddressInfo).port}/translate`
  const translate = openTranslator({ TRANSLATOR, TRANSLATOR_KEY: 'key' })
  expect(await translate({ text: 'Hello', targetLanguage: 'fa' })).toEqual({ translation: 'fa Hello key' })
  for (const text of ['broken', 'endless'])
    await expect(translate({ text, targetLanguage: 'fa' })).rejects.toMatchObject({ code: 'NOT_TRANSLATED' })
  const nobody = openTranslator({ TRANSLATOR: undefined, TRANSLATOR_KEY: undefined })
  await expect(nobody({ text: 'Hello', targetLanguage: 'fa' })).rejects.toMatchObject({ code: 'NOT_CONFIGURED' })
})
