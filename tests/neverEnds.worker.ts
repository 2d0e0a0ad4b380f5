import { inWorker } from '#server/core/jobs/inWorker.ts'

const work = () => {
  for (;;);
}

export const neverEnds = inWorker('neverEnds', work, { seconds: 1, megabytes: 500 })
