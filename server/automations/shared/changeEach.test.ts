import { expect, test } from 'vitest'
import { changeEach } from '#server/automations/shared/changeEach.ts'
import type { Working } from '#server/core/jobs/jobs.ts'

test('one that fails keeps no others from being done, and the job is tried again', async () => {
  const done: number[] = []
  const change = (async work => work({} as never)) as Working['change']
  const doing = changeEach({ change }, [1, 2, 3], each => {
    if (each === 1) throw new Error('It can not be read.')
    done.push(each)
  })
  await expect(doing).rejects.toThrow('It can not be read.')
  expect(done).toEqual([2, 3])
})
