import { renderHook, waitFor } from '@testing-library/react'
import { afterAll, expect, test } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { countStatuses, useListStatuses } from '#client/tasks/list/useListStatuses.ts'

test('whoever sees a list, and not its space, chooses among the statuses of that space', async () => {
  const { transport } = httpClient
  afterAll(() => void (httpClient.transport = transport))
  const statuses = ['Backlog', 'Building', 'Released'].map(name => ({ name, value: name }))
  const around = { spaces: [{ id: 'closed', statuses }], folders: [], fields: [], priorities: [] }
  httpClient.transport = async ({ url }) => ({
    status: 200,
    data: url?.endsWith('readSurroundings') ? { data: around } : { rows: [] },
  })
  const list = { id: 'open', space_id: 'closed', workspace_id: 'w' }
  const { result } = renderHook(() => useListStatuses(list))
  await waitFor(() => expect(result.current.map(({ name }) => name)).toEqual(['Backlog', 'Building', 'Released']))
})

test('tasks count for the status that they mean, and none is left out', () => {
  const statuses = [
    { value: 'todo', name: 'To do' },
    { value: 'done', name: 'Done' },
  ]
  const counted = countStatuses(statuses, { open: 2, todo: 1, done: 3, approved: 4 })
  expect(counted.map(({ status, values, count }) => [status.value, values, count])).toEqual([
    ['todo', ['todo', 'open'], 3],
    ['done', ['done'], 3],
    ['approved', ['approved'], 4],
  ])
})

test('statuses of several spaces that people read as one are one', () => {
  const statuses = [
    { value: 'todo', name: 'To Do' },
    { value: 'normal_todo', name: 'To do' },
    { value: 'done', name: 'Done' },
  ]
  const counted = countStatuses(statuses, { todo: 2, normal_todo: 3, done: 1 })
  expect(counted.map(({ status, values, count }) => [status.value, values, count])).toEqual([
    ['todo', ['todo', 'normal_todo'], 5],
    ['done', ['done'], 1],
  ])
})
