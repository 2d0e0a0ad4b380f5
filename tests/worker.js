// What `inWorker` starts in tests, which run the sources: these need Vite.
import { runnerImport } from 'vite'

await runnerImport(`${import.meta.dirname}/worker.ts`)
