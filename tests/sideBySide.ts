import { afterAll } from 'vitest'

/**
 * For tests of one file that run beside one another, and each need something for themselves that is costly to open. What one has
 * used, the next one gets, unless the test has failed.
 */
export function sideBySide<T>(open: () => Promise<T>, close: (one: T) => Promise<unknown>) {
  const opened: T[] = []
  const free: T[] = []
  afterAll(() => Promise.all(opened.map(close)))

  async function openAnother() {
    const one = await open()
    opened.push(one)
    return one
  }
  return async <Result>(work: (one: T) => Promise<Result>) => {
    const one = free.pop() ?? (await openAnother())
    const result = await work(one)
    free.push(one)
    return result
  }
}
