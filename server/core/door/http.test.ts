import { type IncomingMessage, request } from 'node:http'
import { expect, onTestFinished, test } from 'vitest'
import { createHttp } from '#server/core/door/http.ts'
import { readSettings } from '#server/core/settings.ts'

test('whoever reads no answers gets no more of them until these are gone', async () => {
  const http = createHttp(readSettings({}))
  onTestFinished(() => http.close())
  http.get('/list', () => 'x'.repeat(20_000_000))
  const address = await http.listen({ port: 0, host: '127.0.0.1' })
  const ask = () =>
    new Promise<IncomingMessage>((resolve, reject) => {
      request(`${address}/list`, { agent: false }, resolve).on('error', reject).end()
    })
  const answers = [await ask(), await ask(), await ask()]
  expect(answers.map(({ statusCode }) => statusCode)).toEqual([200, 200, 503])
  for (const answer of answers) answer.destroy()
  await expect.poll(async () => (await ask()).statusCode).toBe(200)
})
