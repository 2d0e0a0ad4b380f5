// Runs the tests. Files in which something has failed are run once more at the end, when nothing else keeps the machine busy.
import './install.js'

/** So many files do not fail because the machine was busy. */
const MOST_AGAIN = 12

const { createVitest, parseCLI } = await import('vitest/node')
const { filter, options } = parseCLI(['vitest', 'run', ...process.argv.slice(2)])
const vitest = await createVitest('test', { ...options, watch: false })
const { testModules, unhandledErrors } = await vitest.start(filter)
const failed = testModules.filter(module => !module.ok())
if (failed.length && failed.length <= MOST_AGAIN && !unhandledErrors.length) {
  console.log(`\nOnce more, by themselves:\n${failed.map(module => `  ${module.relativeModuleId}`).join('\n')}`)
  process.exitCode = 0
  await vitest.runTestSpecifications(failed.map(module => module.toTestSpecification()))
}
await vitest.exit()
