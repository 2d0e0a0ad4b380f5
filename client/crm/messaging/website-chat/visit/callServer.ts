/** Why the server does not do something, or that nobody knows whether it has: without a status. */
export class CallError extends Error {
  readonly status: number
  readonly code: string
  /** What the message says in Persian and in Turkish. */
  readonly translations: readonly [persian?: string, turkish?: string]
  constructor(status = 0, { code = '', message = '', translations = [] }: Partial<CallError> = {}) {
    super(message)
    this.status = status
    this.code = code
    this.translations = translations
  }
}

async function readAnswer(answer: Response) {
  const said = (await answer.json().catch(() => undefined)) as unknown
  if (answer.ok && said !== undefined) return said
  throw new CallError(answer.status, Object(said) as CallError)
}

const ask = (path: string, asked: RequestInit) =>
  fetch(`/api/${path}`, { method: 'POST', credentials: 'omit', ...asked }).then(readAnswer, () => {
    throw new CallError()
  })

/** Calls a function of the server. The page has no session: who somebody is stands in what it sends. */
export async function callServer<Answer>(name: string, input: object): Promise<Answer> {
  const headers = { 'content-type': 'application/json' }
  const { data } = (await ask(`functions/${name}`, { headers, body: JSON.stringify(input) })) as { data: Answer }
  return data
}

export async function sendFile(file: File, grant: string) {
  const form = new FormData()
  form.append('purpose', 'visitor_file')
  form.append('file', file)
  const { file_url } = (await ask('uploads', { headers: { 'x-upload-grant': grant }, body: form })) as {
    file_url: string
  }
  return file_url
}
