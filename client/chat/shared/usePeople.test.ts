import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { usePeople } from '#client/chat/shared/usePeople.ts'

const gone = { email: 'cem@x.org', name: 'Cem Kaya', avatar_url: '/cem.png' }
const directory = vi.hoisted(() => ({ isLoading: false, everybody: [] as object[] }))
vi.mock('#client/ui/people/useMemberDirectory.ts', () => ({
  useMemberDirectory: () => ({ members: [], ...directory }),
}))
vi.mock('#client/core/session/useAuth.ts', () => ({
  useAuth: () => ({ user: { email: 'a@x.org', full_name: 'Ada' } }),
}))

const nameOf = (email: string) => {
  const otherParticipant = { id: 'sara', email: 'sara@y.org', full_name: 'Sara', avatar_url: '/sara.png' }
  return renderHook(() => usePeople({ workspace_id: null, otherParticipant })).result.current(email)
}

test('people are called by their names, also those who have left or belong to no workspace of theirs', () => {
  directory.everybody = [gone]
  expect(nameOf('cem@x.org')).toMatchObject({ name: 'Cem Kaya', avatar_url: '/cem.png' })
  expect(nameOf('sara@y.org')).toMatchObject({ name: 'Sara', avatar_url: '/sara.png' })
  expect(nameOf('a@x.org').name).toBe('Ada')
  expect(nameOf('una@x.org').name).toBe('una@x.org')
})

test('while people are not known yet, nobody is called by an address', () => {
  Object.assign(directory, { isLoading: true, everybody: [] })
  expect(nameOf('cem@x.org').name).toBe('')
})
