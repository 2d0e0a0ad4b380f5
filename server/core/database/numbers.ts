import type { Queries } from '#server/core/database/database.ts'

/** The next number of a series in a workspace. Whoever needs one too waits until this transaction is over. */
export async function nextNumber({ query }: Queries, workspace: string, name: string) {
  const [series] = await query<{ last: number }>(
    `insert into series values ($1, $2, 1) on conflict (home, name) do update set last = series.last + 1 returning last`,
    [workspace, name],
  )
  return series!.last
}

/** Gives a record the first of these codes that nobody has. */
export async function takeCode({ query }: Queries, record: string, codes: Iterable<string>) {
  for (const code of codes) {
    const [taken] = await query('insert into code values ($1, $2) on conflict do nothing returning code', [
      code,
      record,
    ])
    if (taken) return code
  }
  throw new Error('No code is free')
}

/** The record that a code stands for. It says nothing about who may see it. */
export async function findByCode({ query }: Queries, code: string) {
  const [found] = await query<{ record: string }>('select record from code where code = $1', [code])
  return found?.record
}
