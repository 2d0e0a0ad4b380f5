import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { Readable } from 'node:stream'
import { json } from 'node:stream/consumers'

/** What the server has asked the model. */
export interface AskedModel {
  instructions: string
  messages: { role: 'user' | 'assistant'; content: string }[]
  /** Of the last message of the person. */
  text: string
  /** The functions that it may call: "answer" ends it. */
  functions: string[]
  /** What its calls so far have answered, the newest last. */
  results: unknown[]
}

interface Rules {
  /** Names the function to call, and what it takes: `({ text }) => ({ answer: { answer: `You said ${text}` } })`. */
  think?: (asked: AskedModel) => Record<string, object | undefined>
  /** What is said in every sound file. */
  heard?: string
  /** Answers the offer of a browser that wants to talk: see `startVoice`. */
  answerVoice?: (offer: string, session: object) => Promise<string>
}

interface Said {
  role: string
  content?: string
  tool_calls?: object[]
}

/**
 * A small model that goes by the rules of a test, and speaks as the real ones do: `startServer({ ...model.settings })` uses
 * it, and so does `openTestDoor(features, model.settings)`.
 */
export async function startModelServer({ think, heard = '', answerVoice }: Rules) {
  const asked: AskedModel[] = []
  const http = createServer(async (request, response) => {
    const answer = (value: object, status = 200) =>
      response.writeHead(status, { 'content-type': 'application/json' }).end(JSON.stringify(value))
    if (request.url === '/audio/transcriptions') {
      request.resume()
      await once(request, 'end')
      return answer({ text: heard, language: 'en', segments: [{ start: 0, end: 2, text: heard }] })
    }
    if (request.url === '/realtime/calls' && answerVoice) {
      const headers = { 'content-type': request.headers['content-type']! }
      const form = await new Response(Readable.toWeb(request) as ReadableStream, { headers }).formData()
      const [sdp, session] = ['sdp', 'session'].map(name => form.get(name) as string)
      return response.writeHead(201).end(await answerVoice(sdp!, JSON.parse(session!) as object))
    }
    if (request.url !== '/chat/completions' || !think)
      return answer({ error: { message: 'There is no such model.' } }, 404)
    const { messages, tools } = (await json(request)) as { messages: Said[]; tools: { function: { name: string } }[] }
    const spoken = messages.filter(({ role, tool_calls }) => role === 'user' || (role === 'assistant' && !tool_calls))
    const question: AskedModel = {
      instructions: messages[0]?.content ?? '',
      messages: spoken as AskedModel['messages'],
      text: spoken.findLast(({ role }) => role === 'user')?.content ?? '',
      functions: tools.map(({ function: { name } }) => name),
      results: messages.flatMap(({ role, content }) => (role === 'tool' ? (JSON.parse(content!) as unknown) : [])),
    }
    asked.push(question)
    const tool_calls = Object.entries(think(question)).map(([name, input], index) => ({
      id: `call-${asked.length}-${index}`,
      type: 'function',
      function: { name, arguments: JSON.stringify(input) },
    }))
    answer({ choices: [{ message: { role: 'assistant', content: null, tool_calls } }] })
  })
  await once(http.listen(0, '127.0.0.1'), 'listening')
  return {
    /** All that it was asked, in order. */
    asked,
    settings: { ASSISTANT_URL: `http://127.0.0.1:${(http.address() as AddressInfo).port}` },
    stop: () => {
      http.close()
      http.closeAllConnections()
    },
  }
}
