import { Refusal } from '#server/core/errors.ts'
import { inWorker } from '#server/core/jobs/inWorker.ts'

const ways = {
  answers: (text: Buffer) => ({ length: text.length, day: new Date(0), secret: process.env.SECRET }),
  refuses: () => {
    throw new Refusal(409, 'BROKEN', 'This file cannot be read.', { line: 3 })
  },
  fails: () => {
    throw new Error('A mistake of ours')
  },
  'takes all memory': () => {
    const taken: number[][] = []
    for (;;) taken.push(Array<number>(1e6).fill(taken.length + 0.5))
  },
  'takes all memory in buffers': () => {
    const taken: Buffer[] = []
    for (;;) taken.push(Buffer.alloc(2 ** 20, 1))
  },
}

/** On a busy machine a process takes seconds to begin. */
export const tryLimits = inWorker(
  'tryLimits',
  ({ way, text }: { way: keyof typeof ways; text: Buffer }) => ways[way](text),
  { seconds: 20, megabytes: 500 },
)
