import type { FastifyReply } from 'fastify'
import { headersFor } from '#server/core/files/headersFor.ts'
import type { Settings } from '#server/core/settings.ts'

interface Cookie {
  value: string
  /** How long the browser keeps it. 0 makes it forget. */
  seconds: number
  /** All hosts under it get the cookie, and not only the one that was asked. */
  domain?: string
}

/** The body is its bytes, or a stream of them. Browsers save it, and never open it as a page of ours. */
interface SentFile {
  name: string
  type: string
}

/** What a path answers when the browser is to keep something that no script may read, or to go elsewhere, or with a status or a type of its own. */
export class Answer {
  body: unknown
  #file?: SentFile
  #cookies: Record<string, Cookie>
  #location?: string
  #status: number
  #type?: string
  #headers: Record<string, string>
  constructor(
    body: unknown,
    {
      cookies = {},
      location,
      status = 200,
      type,
      file,
      headers = {},
    }: {
      cookies?: Record<string, Cookie>
      location?: string
      status?: number
      type?: string
      file?: SentFile
      headers?: Record<string, string>
    },
  ) {
    this.#file = file
    this.#status = status
    this.#type = type
    this.#headers = headers
    this.body = body
    this.#cookies = cookies
    this.#location = location
  }

  send(reply: FastifyReply, { ADDRESS }: Settings): unknown {
    // Lax: it comes along when another site sends the person back here, and with no other call from there.
    const rules = `Path=/api/auth; HttpOnly; SameSite=Lax${ADDRESS.startsWith('https:') ? '; Secure' : ''}`
    for (const [name, { value, seconds, domain }] of Object.entries(this.#cookies))
      reply.header('set-cookie', `${name}=${value}; Max-Age=${seconds}; ${domain ? `Domain=${domain}; ` : ''}${rules}`)
    if (this.#type) reply.type(this.#type)
    reply.headers(this.#headers)
    if (this.#file) reply.headers(headersFor({ ...this.#file, isOpen: false }, true))
    return this.#location === undefined ? reply.code(this.#status).send(this.body) : reply.redirect(this.#location)
  }
}

/** What the browser has kept under this name, or an empty text. */
export const readCookie = (cookies: string, name: string) =>
  cookies
    .split('; ')
    .find(cookie => cookie.startsWith(`${name}=`))
    ?.slice(name.length + 1) ?? ''
