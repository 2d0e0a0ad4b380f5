import { doWork } from '#server/core/jobs/inWorker.ts'

await doWork({ ...import.meta.glob('../server/**/*.worker.ts'), ...import.meta.glob('./*.worker.ts') })
