import { setTimeout as pause } from 'node:timers/promises'
import { openCalls } from '#tests/benchCalls.ts'
import { openPages, taskOf } from '#tests/benchPages.ts'
import type { Piece } from '#tests/openBench.ts'
import { seedCrowd } from '#tests/people.ts'
import { startPulse } from '#tests/startPulse.ts'

/** Many people at work: each has a page with a list and the sidebar open, and some of them change tasks. */
const measureLoad: Piece = async ({ server, database, count, report }) => {
  const [people, seconds, changesInSecond] = [count(500), count(20), 50]
  await seedCrowd(database, people)
  const pages = await openPages({ address: server.address, people, seconds, changesInSecond })
  const pulse = startPulse(server.address)
  const { delays, asked } = await pages.change()
  report(`a change at others, ${people} pages and ${changesInSecond} a second`, delays[delays.length >> 1]!, 'ms', {
    atMost: 300,
  })
  report('… of a hundred the slowest', delays[Math.floor(delays.length * 0.99)]!, 'ms', { atMost: 1000 })
  report('… requests for each', asked, 'requests')
  report('… longest wait of somebody else', await pulse.longest(), 'ms')

  const ada = openCalls(server.address, 'ada')
  const rest = () => pause(count(2000))
  await rest()
  await pulse.longest()
  for (let round = 0; round < count(5); round++) await rest()
  report('longest wait while nobody does anything', await pulse.longest(), 'ms')
  for (let round = 0; round < count(5); round++) {
    await ada('POST', '/entities/List', { id: `new-${round}`, name: `New ${round}`, space_id: 'space-1' })
    await rest()
  }
  report('… while somebody adds lists', await pulse.longest(), 'ms', { atMost: 100 })
  for (let round = 0; round < count(5); round++) {
    const somebody = { principal_type: 'USER', principal_id: `person-${round + 1}@example.com`, access_level: 'EDIT' }
    await ada('POST', '/entities/EntityAccess', {
      entity_type: 'Task',
      entity_id: taskOf(round),
      ...somebody,
    })
    await rest()
  }
  report('… while somebody shares tasks', await pulse.longest(), 'ms', { atMost: 100 })
  await pulse.stop()
  await pages.close()
}
export default measureLoad
