import pg from 'pg'
import { serialize } from 'pg-protocol'

// Eight-byte integers, such as every count(*), would arrive as text.
pg.types.setTypeParser(pg.types.builtins.INT8, Number)
// Instants are text everywhere, and always as long, so that they sort. A Date for each would double the time of a list.
pg.types.setTypeParser(pg.types.builtins.TIMESTAMPTZ, text =>
  text[10] === ' ' && text.endsWith('+00')
    ? `${text.slice(0, 10)}T${text.slice(11, 19)}.${text.slice(20, -3).slice(0, 3).padEnd(3, '0')}Z`
    : new Date(text).toISOString(),
)

export interface Statement {
  text: string
  values?: unknown[]
}

/** The names of what is planned once, by the texts. */
const names = new Map<string, string>()

/**
 * For the few things that are asked all the time: PostgreSQL takes longer to plan them than to do them, so each connection has them planned
 * once. The text has to be the same each time, and its plan good for all values.
 */
export function planOnce(text: string) {
  names.set(text, names.get(text) ?? `planned ${names.size}`)
  return text
}

/** A plan is made for tables as large as they are: while there are few records, it reads all of them instead of an index. */
const PLANS_MS = 10_000

/** What each connection has asked PostgreSQL to plan, and whether it has said that it did. */
const plansOf = new WeakMap<object, { made: Map<string, boolean>; until: number }>()
const planAnew = (connection: object) => {
  const plans = { made: new Map<string, boolean>(), until: performance.now() + PLANS_MS }
  plansOf.set(connection, plans)
  return plans
}

/** From now on this connection keeps plans. It has to lead to one process of PostgreSQL for good: others would not know them. */
export const keepPlans = (client: pg.ClientBase) =>
  void planAnew((client as unknown as { connection: object }).connection)

/** Somebody has changed meanwhile what this relied on: done again, it succeeds. */
export const outdated = '40001'

interface Answer<Row> {
  rows: Row[]
  /** How many letters of JSON were taken apart, for which all else waits. */
  letters: number
  /** What was done, such as "COMMIT" or "UPDATE 1". */
  command: string
}

interface Column {
  name: string
  dataTypeID: number
}

// The types of "pg" leave these out.
const { utils, Query } = pg as unknown as {
  utils: { prepareValue: (value: unknown) => string }
  Query: { prototype: object }
}
const sync = Buffer.from('S\0\0\0\x04', 'latin1')

/**
 * Several statements that go out in one message and come back in one, with the answer to the last: for Node each message costs more
 * than what it says. Through the queries of "pg" all of this takes twice as long.
 */
class Exchange {
  found: object[] = []
  letters = 0
  command = ''
  #columns: string[] | undefined
  #parsers: ((text: string) => unknown)[] = []
  /** Each row begins as a copy of this one, which V8 makes faster than a new one. */
  #empty: object = {}
  #failure: unknown
  #plans: Map<string, boolean> | undefined
  /** The plans that these statements make or use. */
  #named: string[] = []

  statements: Statement[]
  callback: (error: unknown, answer: Exchange) => void
  constructor(statements: Statement[], callback: Exchange['callback']) {
    this.statements = statements
    this.callback = callback
  }

  submit(connection: { stream: NodeJS.WritableStream }) {
    const plans = plansOf.get(connection)
    this.#plans = (plans && performance.now() > plans.until ? planAnew(connection) : plans)?.made
    try {
      connection.stream.write(this.#write())
    } catch (error) {
      return error
    }
  }

  /** Only one at a time asks for a plan: until PostgreSQL has confirmed it, the others go without. */
  #nameFor(text: string) {
    const name = names.get(text)
    if (!name || !this.#plans || this.#plans.get(name) === false) return
    if (!this.#plans.has(name)) this.#plans.set(name, false)
    this.#named.push(name)
    return name
  }

  #write() {
    const last = this.statements.at(-1)!
    // Only by itself may it be several, as in a migration.
    if (this.statements.length === 1 && !last.values?.length) return serialize.query(last.text)
    const parts: Buffer[] = []
    for (const statement of this.statements) {
      const { text, values } = statement
      const name = this.#nameFor(text)
      if (!name) parts.push(serialize.parse({ text }))
      // What has failed before may have got that far.
      else if (!this.#plans!.get(name))
        parts.push(serialize.close({ type: 'S', name }), serialize.parse({ name, text }))
      parts.push(serialize.bind({ statement: name, values, valueMapper: utils.prepareValue }))
      if (statement === last) parts.push(serialize.describe({ type: 'P' }))
      parts.push(serialize.execute())
    }
    return Buffer.concat([...parts, sync])
  }

  handleRowDescription({ fields }: { fields: Column[] }) {
    const empty: Record<string, null> = {}
    for (const { name } of fields) empty[name] = null
    this.#empty = empty
    this.#columns = fields.map(({ name }) => name)
    this.#parsers = fields.map(({ dataTypeID }) =>
      dataTypeID === pg.types.builtins.JSONB ? text => this.#parseJson(text) : pg.types.getTypeParser(dataTypeID),
    )
    this.found = []
  }

  #parseJson(text: string): unknown {
    this.letters += text.length
    return JSON.parse(text)
  }

  handleDataRow({ fields }: { fields: (string | null)[] }) {
    // What the statements before the last have found nobody asks for.
    if (!this.#columns) return
    const row: Record<string, unknown> = { ...this.#empty }
    try {
      for (let at = 0; at < fields.length; at++) {
        const text = fields[at]!
        if (text !== null) row[this.#columns[at]!] = this.#parsers[at]!(text)
      }
    } catch (error) {
      this.#failure = error
    }
    this.found.push(row)
  }

  handleCommandComplete({ text }: { text: string }) {
    this.command = text
  }
  handleEmptyQuery() {}
  handleReadyForQuery() {
    for (const name of this.#named) this.#plans!.set(name, true)
    this.callback(this.#failure, this)
  }
  handleError(error: unknown) {
    for (const name of this.#named) this.#plans!.delete(name)
    this.callback(error, this)
  }
}
// In a pipeline "pg" takes nothing else.
Object.setPrototypeOf(Exchange.prototype, Query.prototype)

export const exchange = <Row extends object>(client: pg.ClientBase, statements: Statement[]) =>
  new Promise<Answer<Row>>((resolve, reject) => {
    const query = new Exchange(statements, (error, answer) => {
      if (error) return reject(error as Error)
      const { found, letters, command } = answer
      resolve({ rows: found as Row[], letters, command })
    })
    client.query(query as unknown as pg.Submittable)
  }).catch(error => {
    // The network has lost the connection. PostgreSQL's own code for it tells it from other connections.
    if (/^E[A-Z]/.test(error.code)) error.code = '08006'
    // Another server has given a column a new type since this was planned.
    if (error.routine === 'RevalidateCachedQuery') {
      keepPlans(client)
      error.code = outdated
    }
    Error.captureStackTrace(error) // from here on it names whoever has asked
    throw error
  })
