import { gzipSync } from 'node:zlib'
import { expect, onTestFinished, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import { startServer } from '#tests/app.ts'
import { makeFolder } from '#tests/journey.ts'
import { readMail } from '#tests/mails.ts'
import { password } from '#tests/people.ts'

/** `TASKS=100000 npm test -- long-import` tries it with as many as a large company has. */
const count = Number(process.env.TASKS ?? 3000)

test(
  'a colleague signs in by mail while many tasks are imported, and servers that stop double nothing',
  async () => {
    const DATA_DIR = makeFolder()
    const settings = { DATA_DIR, PORT: '0' }
    let server = await startServer(settings)
    onTestFinished(() => server.stop())

    async function ask(path: string, body?: object | FormData, person = 'ada') {
      const isForm = body instanceof FormData
      const answer = await fetch(`${server.address}/api${path}`, {
        method: body ? 'POST' : 'GET',
        headers: {
          authorization: `Bearer ${person}`,
          'x-workspace-id': 'workspace',
          ...(body && !isForm && { 'content-type': 'application/json' }),
        },
        body: isForm ? body : body && JSON.stringify(body),
      })
      return answer.json()
    }

    const enterCode = async (path: string, challenge_token: string, person: string) => {
      await ask(`${path}/send`, { challenge_token, channel: 'email' }, person)
      const { code } = await readMail(DATA_DIR, 'bea@example.com')
      return ask(`${path}${person && '/step-up'}/verify`, { challenge_token, code }, person)
    }
    const { challengeToken: own } = await ask('/auth/security/step-up', {}, 'bea')
    await enterCode('/auth/security', own, 'bea')
    await ask('/auth/security/enabled', { enabled: true, password }, 'bea')

    const rows = Array.from({ length: count }, (_, at) => `${at},Task ${at},Tasks,${at % 3 ? '' : Math.floor(at / 10)}`)
    const form = new FormData()
    form.set('purpose', 'workspace_import')
    form.set(
      'file',
      new Blob([new Uint8Array(gzipSync(['Task ID,Task Name,List Name,Parent ID', ...rows].join('\n')))]),
      'file.gz',
    )
    const { storage_key } = await ask('/uploads', form)
    const { data: run } = await ask('/functions/startWorkspaceImport', {
      workspace_id: 'workspace',
      kind: 'workspace_csv',
      file_name: 'tasks.csv',
      storage_key,
      skip_existing: false,
      time_zone: 'UTC',
    })
    const readRun = (): Promise<RecordOf<'WorkspaceImport'>> => ask(`/entities/WorkspaceImport/${run.id}`)
    const waiting = { timeout: 100 * count + 60_000 }
    const isAt = (part: number) => async () => (await readRun()).created_tasks >= count * part
    const restart = async (signal: 'SIGKILL' | 'SIGTERM') => {
      await server.stop(signal)
      server = await startServer(settings)
    }
    await expect.poll(isAt(0.1), waiting).toBe(true)

    const { challengeToken } = await ask('/auth/login', { email: 'bea@example.com', password }, '')
    expect(await enterCode('/auth/mfa', challengeToken, '')).toMatchObject({ user: { email: 'bea@example.com' } })
    expect((await readRun()).status).toBe('RUNNING')
    await restart('SIGKILL')
    await expect.poll(isAt(0.5), waiting).toBe(true)
    await restart('SIGTERM')
    await expect.poll(async () => (await readRun()).status, waiting).toBe('DONE')
    const { created_tasks, refused_count, skipped_duplicates } = await readRun()
    expect({ created_tasks, refused_count, skipped_duplicates }).toEqual({
      created_tasks: count,
      refused_count: 0,
      skipped_duplicates: 0,
    })
    const counts: Record<string, number> = await ask('/entities/Task/count', { field: 'list_id' })
    expect(Object.values(counts)).toEqual([count])
  },
  200 * count + 120_000,
)
