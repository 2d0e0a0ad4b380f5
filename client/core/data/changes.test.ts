import { expect, onTestFinished, test } from 'vitest'
import { publishEntityChange } from '#client/core/data/changes.ts'

const home = { id: '7', workspace_id: 'home' }
const elsewhere = { id: '5', workspaceId: 'away' }

test.for([
  ['a record lies where it says itself', home, elsewhere, { id: '7', workspaceId: 'home', record: home }],
  ['without a record the change says it', null, elsewhere, { id: '5', workspaceId: 'away', record: null }],
] as const)('%s', ([, record, extra, told]) => {
  const heard: object[] = []
  const hear = ({ detail }: WindowEventMap['ririda:entity-changed']) => void heard.push(detail)
  window.addEventListener('ririda:entity-changed', hear)
  onTestFinished(() => window.removeEventListener('ririda:entity-changed', hear))
  publishEntityChange('Task', 'updated', record, 'confirmed', 'mutation', extra)
  expect(heard).toMatchObject([{ entity: 'Task', phase: 'confirmed', mutationId: 'mutation', ...told }])
})
