// Runs the tests. Journeys that have failed begin once more at the end, with servers of their own, when nothing else keeps the machine
// busy: it can swallow a touch or a click. All other tests have to pass at once.
import './install.js'

/** So many files do not fail because the machine was busy. */
const MOST_AGAIN = 12

const { createVitest, parseCLI } = await import('vitest/node')
const { filter, options } = parseCLI(['vitest', 'run', ...process.argv.slice(2)])
const vitest = await createVitest('test', { ...options, watch: false })
const { testModules, unhandledErrors } = await vitest.start(filter)
const failed = testModules.filter(module => !module.ok())
const areJourneys = failed.every(({ project }) => project.name === 'journeys')
if (failed.length && failed.length <= MOST_AGAIN && areJourneys && !unhandledErrors.length) {
  console.log(`\nOnce more, by themselves:\n${failed.map(module => `  ${module.relativeModuleId}`).join('\n')}`)
  process.exitCode = 0
  await vitest.runTestSpecifications(failed.map(module => module.toTestSpecification()))
}
await vitest.exit()
