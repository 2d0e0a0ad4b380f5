import { once } from 'node:events'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { createServer, type IncomingMessage, request } from 'node:http'
import { type AddressInfo, connect } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Readable } from 'node:stream'
import { text } from 'node:stream/consumers'
import { expect, onTestFinished, test, vi } from 'vitest'
import { z } from 'zod'
import { limitConnections } from '#server/core/door/connections.ts'
import { addressOf, createHttp, readPosted, serveClient, takeRaw } from '#server/core/door/http.ts'
import { createPageSources } from '#server/core/door/pageSources.ts'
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

test('a long answer goes out in pieces, and is whole', async () => {
  const http = createHttp(readSettings({}))
  onTestFinished(() => http.close())
  const list = ['ab', '😀'.repeat(600_000), 'گل']
  http.get('/list', () => list)
  const { headers, json } = await http.inject('/list')
  expect(headers['content-length']).toBeUndefined()
  expect(json()).toEqual(list)
})

test('a connection has its answers in turn, and nothing stays open for those that nobody waits for any more', async () => {
  const http = createHttp(readSettings({}))
  onTestFinished(() => http.close())
  const opened: Readable[] = []
  http.get('/file', (_, reply) => {
    const file = Readable.from(Array<string>(10).fill('x'.repeat(10_000)))
    opened.push(file)
    return reply.send(file)
  })
  await http.listen({ port: 0, host: '127.0.0.1' })
  const ask = (last = '') => {
    const socket = connect((http.server.address() as AddressInfo).port, '127.0.0.1')
    socket.write(`${'GET /file HTTP/1.1\r\nhost: x\r\n\r\n'.repeat(300)}${last}`)
    return socket
  }
  const all = await text(ask('GET /nothing HTTP/1.1\r\nhost: x\r\nconnection: close\r\n\r\n'))
  expect(all.match(/HTTP\/1.1 \d+/g)).toEqual([...Array<string>(300).fill('HTTP/1.1 200'), 'HTTP/1.1 404'])

  const sockets = Array.from({ length: 20 }, () => ask())
  for (const socket of sockets) socket.once('data', () => socket.destroy())
  await Promise.all(sockets.map(socket => once(socket, 'close')))
  await expect.poll(() => opened.filter(({ destroyed }) => !destroyed).length).toBe(0)
})

test('however many connections one address opens, others are served', async () => {
  const server = createServer((_, response) => response.end('Welcome'))
  limitConnections(server, false, 40)
  onTestFinished(() => void server.close())
  await once(server.listen(0, '127.0.0.1'), 'listening')
  const { port } = server.address() as AddressInfo
  const open = (localAddress: string, asked: string) => {
    const socket = connect({ port, host: '127.0.0.1', localAddress })
    socket.write(asked)
    return socket
  }
  const visit = (from: string) => text(open(from, 'GET / HTTP/1.1\r\nhost: x\r\nconnection: close\r\n\r\n'))
  const held = Array.from({ length: 5 }, () => open('127.0.0.1', 'GET / HTTP/1.1\r\nhost: '))
  expect(await visit('127.0.0.1')).toMatch(/^HTTP\/1.1 503 [^]*Too many connections/)
  expect(await visit('127.0.0.2')).toContain('Welcome')
  for (const socket of held) socket.destroy()
  await expect.poll(() => visit('127.0.0.1')).toContain('Welcome')
})

test('an answer that breaks off never looks whole, whichever HTTP a proxy speaks', async () => {
  const told = vi.spyOn(console, 'error').mockImplementation(() => {})
  onTestFinished(() => void vi.restoreAllMocks())
  const http = createHttp(readSettings({}))
  onTestFinished(() => http.close())
  async function* write() {
    yield '[1,'
    await once(socket, 'readable') // else Node takes both as one, and sees no reset
    throw new Error('The database is gone')
  }
  http.get('/list', () => Object.assign(Readable.from(write()), { length: 100_000 }))
  await http.listen({ port: 0, host: '127.0.0.1' })
  const socket = connect((http.server.address() as AddressInfo).port, '127.0.0.1')
  socket.write('GET /list HTTP/1.0\r\n\r\n')
  await expect(text(socket)).rejects.toThrow('ECONNRESET')
  expect(told).toHaveBeenCalledWith('GET /list of somebody has broken off:', expect.any(Error))
})

test('an open connection comes from the same address as a request, whatever is written into its headers', async () => {
  const forwarded = ['', '6.6.6.6', '1.1.1.1, 6.6.6.6', '1.1.1.1,2.2.2.2 , 6.6.6.6']
  for (const PROXIES of ['0', '1', '2']) {
    const settings = readSettings({ PROXIES })
    const http = createHttp(settings)
    onTestFinished(() => http.close())
    http.get('/', ({ ip, raw }) => [ip, addressOf(raw, settings)])
    for (const header of forwarded) {
      const { body } = await http.inject({ url: '/', headers: header ? { 'x-forwarded-for': header } : {} })
      const [ip, address] = JSON.parse(body)
      expect({ PROXIES, header, address }).toEqual({ PROXIES, header, address: ip })
    }
  }
})

test('whoever asks for long lists without end waits longer and longer, and nobody else does', async () => {
  const http = createHttp(readSettings({}))
  onTestFinished(() => http.close())
  http.addHook('preHandler', async request => void (request.account = request.headers.authorization!.slice(0, 3)))
  http.get('/list', () => 'x'.repeat(11_000_000))
  http.get('/word', () => 'x')
  vi.spyOn(Date, 'now').mockReturnValue(Date.now()) // a slow machine would forget meanwhile
  onTestFinished(() => void vi.restoreAllMocks())
  const ask = async (url: string, authorization: string) => {
    const begun = performance.now()
    await http.inject({ url, headers: { authorization } })
    return performance.now() - begun
  }
  for (const session of ['Ada 1', 'Ada 2', 'Bea']) await ask('/word', session)
  for (let lists = 0; lists < 6; lists++) await ask('/list', 'Ada 1')
  const [ada, bea] = await Promise.all([ask('/word', 'Ada 2'), ask('/word', 'Bea')])
  expect(ada).toBeGreaterThan(900)
  expect(bea).toBeLessThan(500)
})

test('while the database starts again browsers are told to ask once more, but never for what may be stored', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  onTestFinished(() => void vi.restoreAllMocks())
  const http = createHttp(readSettings({}))
  onTestFinished(() => http.close())
  const lost = { code: '57P03' }
  http.post('/before', () => Promise.reject(Object.assign(new Error('Starting'), lost)))
  http.post('/after', () => Promise.reject(Object.assign(new Error('Lost'), lost, { isUnanswered: true })))
  const statusOf = async (url: string) => (await http.inject({ method: 'POST', url })).statusCode
  expect([await statusOf('/before'), await statusOf('/after')]).toEqual([503, 500])
})

test('whoever sends long lists of what is wrong hears of the first, and then waits, as nobody else does', async () => {
  const http = createHttp(readSettings({}))
  onTestFinished(() => http.close())
  http.addHook('onRequest', async request => void (request.account = request.headers.authorization!))
  http.post('/days', { schema: { body: z.object({ days: z.array(z.string()) }) } }, () => 'x')
  const send = async (authorization: string, payload: object) => {
    const begun = performance.now()
    const { body } = await http.inject({ method: 'POST', url: '/days', headers: { authorization }, payload })
    return { body, took: performance.now() - begun }
  }
  const [wrong, right] = [{ days: [...Array(30_000).fill(1), 'x'.repeat(600_000)] }, { days: Array(20_000).fill('x') }]
  for (const person of ['Ada', 'Bea']) await send(person, { days: [] })
  const refused = await Promise.all([send('Ada', wrong), send('Ada', wrong)])
  expect(refused.map(({ body }) => body.length < 5000 && /expected string/.test(body))).toEqual([true, true])
  const [ada, bea] = await Promise.all([send('Ada', right), send('Bea', right)])
  expect([ada.body, bea.body]).toEqual(['x', 'x'])
  expect(ada.took - bea.took).toBeGreaterThan(300)
})

test('whoever sends again and again what takes long to read waits for that, as nobody else does', async () => {
  const http = createHttp(readSettings({}))
  onTestFinished(() => http.close())
  http.addHook('onRequest', async request => void (request.account = request.headers.authorization!))
  http.post('/', { bodyLimit: 11 * 2 ** 20 }, () => 'x')
  const send = async (authorization: string, payload: object) => {
    const begun = performance.now()
    await http.inject({ method: 'POST', url: '/', headers: { authorization }, payload })
    return performance.now() - begun
  }
  const fields = (row: number) => Object.fromEntries(Array.from('abcdefghi', key => [key + row, 1]))
  const [long, short] = [Array.from({ length: 18_000 }, (_, row) => fields(row)), ['x'.repeat(60_000)]]
  for (const person of ['Ada', 'Bea']) await send(person, [])
  await Promise.all([send('Ada', long), send('Ada', long)])
  const [ada, bea] = await Promise.all([send('Ada', short), send('Bea', short)])
  expect(ada - bea).toBeGreaterThan(300)
})

const rows = Array.from({ length: 5000 }, () =>
  Object.fromEntries(Array.from('abcdefghijklmnopqrstuvwxyz123456', key => [key, 1])),
)
const many = (part: string, most: number) => `[${Array(most).fill(part).join(',')}]`

test.each([
  ['a price list with every column', JSON.stringify(rows), 200],
  ['a long text full of signs', JSON.stringify({ text: '[{,"\\'.repeat(1_000_000) }), 200],
  ['an endless number of empty parts', many(many('{}', 40_000), 80), 400],
  ['fields that are called otherwise each time', `[${rows.map((_, at) => many(`{"${at}":0}`, 20)).join(',')}]`, 400],
  ['lists in lists', '['.repeat(500) + ']'.repeat(500), 400],
  ['many small lists', many('['.repeat(190) + ']'.repeat(190), 400), 400],
  ['a record with more fields than any', `{${Array.from({ length: 2001 }, (_, at) => `"${at}":0`).join(',')}}`, 400],
])('%s is read only if that keeps nobody waiting', async (_, payload, status) => {
  const http = createHttp(readSettings({}))
  onTestFinished(() => http.close())
  http.post('/', { bodyLimit: 11 * 2 ** 20 }, ({ body }) => (JSON.stringify(body) === payload ? 'x' : 'Changed'))
  const headers = { 'content-type': 'application/json' }
  const { statusCode, body } = await http.inject({ method: 'POST', url: '/', headers, payload })
  expect({ statusCode, body }).toMatchObject(status === 200 ? { statusCode: 200, body: 'x' } : { statusCode: 400 })
})

test('what a program has signed is taken only if it can be read soon, whatever it calls itself', async () => {
  const http = createHttp(readSettings({}))
  onTestFinished(() => http.close())
  takeRaw(http, inner =>
    inner.post('/', async request => {
      await readPosted(http, request)
      return `${(JSON.parse(String(request.posted)) as object[]).length}`
    }),
  )
  const send = (payload: string, type: string) =>
    http.inject({ method: 'POST', url: '/', headers: { 'content-type': type }, payload })
  for (const type of ['application/json', 'application/x-www-form-urlencoded']) {
    expect((await send(many('{}', 100), type)).body).toBe('100')
    expect((await send(many('{}', 300_000), type)).statusCode).toBe(400)
  }
})

test('the letters of a plain text are never taken for fields', async () => {
  const http = createHttp(readSettings({}))
  onTestFinished(() => http.close())
  http.post('/', ({ body }) => Object.keys({ ...Object(body) }).length)
  const headers = { 'content-type': 'text/plain;charset=UTF-8' }
  expect((await http.inject({ method: 'POST', url: '/', headers, payload: 'x'.repeat(900_000) })).body).toBe('0')
})

test('whoever only asks whether the link to a page works hears that it does', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'ririda-client-'))
  writeFileSync(join(folder, 'index.html'), '<title>Ririda</title>')
  const http = createHttp(readSettings({}))
  onTestFinished(async () => {
    await http.close()
    rmSync(folder, { recursive: true })
  })
  serveClient(http, folder, createPageSources())
  const ask = async (url: string) => (await http.inject({ method: 'HEAD', url })).statusCode
  expect(await Promise.all(['/OptOut?token=1', '/api/nothing'].map(ask))).toEqual([200, 404])
})
