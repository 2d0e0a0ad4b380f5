import type { Changing, Reading } from '#server/core/feature.ts'

/** Does something as it would really happen, with all checks, and takes all of it back. */
export async function rehearse<Result>(work: (c: Changing) => Promise<Result>, c: Reading): Promise<Result> {
  let result: Result | undefined
  const end = new Error('This was only tried out.')
  await c
    .change(async inner => {
      result = await work(inner)
      throw end
    })
    .catch(error => {
      if (error !== end) throw error
    })
  return result!
}
