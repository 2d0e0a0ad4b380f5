import { doWork } from '#server/core/inWorker.ts'

await doWork({ ...import.meta.glob('../server/**/*.worker.ts'), ...import.meta.glob('./*.worker.ts') })
