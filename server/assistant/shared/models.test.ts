import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, expect, test } from 'vitest'
import { z } from 'zod'
import { modelTool, openModels } from '#server/assistant/shared/models.ts'
import { outside } from '#server/core/reach/callers.ts'
import { readSettings } from '#server/core/settings.ts'
import { startModelServer } from '#tests/modelServer.ts'

const model = await startModelServer({
  heard: 'Good morning',
  think: ({ text, results }) =>
    results.length ? { answer: { words: `${text}: ${String(results[0])}` } } : { find: { city: 'Izmir' } },
})
afterAll(model.stop)
const models = openModels(readSettings(model.settings))

const somebody = { caller: outside('ada', 'ada@example.com'), change: () => Promise.reject() }

test('a model looks something up before it answers', async () => {
  const begun = await models.begin(somebody)
  const answer = await begun.ask({
    instructions: 'You know the weather.',
    messages: [{ role: 'user', content: 'The weather' }],
    tools: [
      modelTool({ name: 'find', description: '', input: { city: z.string() }, run: ({ city }) => `Sun in ${city}` }),
    ],
    answer: z.object({ words: z.string() }),
  })
  expect(answer).toEqual({ words: 'The weather: Sun in Izmir' })
})

test.each([
  ['```json\n{"words":"Sun"}\n```', 'Sun', 1],
  ['I can not tell.', 'I can not tell.', 2],
])('a model that only says "%s" is understood', async (content, words, rounds) => {
  let asked = 0
  const http = createServer((_, response) => {
    asked++
    response.end(JSON.stringify({ choices: [{ message: { role: 'assistant', content } }] }))
  })
  await once(http.listen(0, '127.0.0.1'), 'listening')
  const ASSISTANT_URL = `http://127.0.0.1:${(http.address() as AddressInfo).port}`
  const begun = await openModels(readSettings({ ASSISTANT_URL })).begin(somebody)
  const answer = z.object({ words: z.string().min(1) })
  expect([await begun.ask({ instructions: '', messages: [], answer }), asked]).toEqual([{ words }, rounds])
  http.close()
})

test('a model writes down what is said', async () => {
  expect(await models.transcribe(new Blob(['sound']), 'turn.wav')).toMatchObject({ text: 'Good morning' })
})
