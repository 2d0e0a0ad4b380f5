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

test('a model looks something up before it answers', async () => {
  const begun = await models.begin({ caller: outside('ada', 'ada@example.com'), change: () => Promise.reject() })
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

test('a model writes down what is said', async () => {
  expect(await models.transcribe(new Blob(['sound']), 'turn.wav')).toMatchObject({ text: 'Good morning' })
})
