/*
 * Listens with `followLosses` and `followClosed` behind the server's features and checks whom and
 * what they name when tasks, lists, teams, roles and memberships change. `losses` empties `heard`,
 * does one piece of work and returns what the listener has added by the time that work is
 * answered. Both tests share one server, and later steps build on what earlier ones have set up,
 * so their order matters.
 */
import { expect, test } from 'vitest'
import { type Feature, feature } from '#server/core/feature.ts'
import { followClosed, isOfMembers } from '#server/core/reach/followClosed.ts'
import { followLosses, type Loss } from '#server/core/reach/followLosses.ts'
import { named, openTestDoor } from '#tests/door.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const features = import.meta.glob<Feature>('/server/{admin,chat,roles,sharing,spaces,tasks,workspaces}/feature.ts', {
  import: 'default',
  eager: true,
})
/**
 * Replaced rather than cleared: the listener pushes to whatever array the variable holds at that
 * moment, so a list already returned by `losses` gets nothing from later work.
 */
let heard: Loss[] = []
let closedTo: string[] = []
const listener = feature({}, f => {
  followLosses(f, ['Space', 'Folder', 'List', 'Task'], loss => heard.push(loss))
  followClosed(f, isOfMembers, members => closedTo.push(...members.map(({ user_email }) => user_email)))
})
const { call } = await openTestDoor([...Object.values(features), listener])

const [bea, gil] = ['bea@example.com', 'gil@example.com']
const run = async (name: string, input: object, key?: string) => {
  const answer = await call('ada', `POST /functions/${name}`, input, named(key))
  expect(answer).toHaveProperty('data')
  return answer.data
}
/** What is heard while this is done. */
async function losses(work: () => Promise<unknown>) {
  heard = []
  const answer = await work()
  // A string is taken for a refusal. Without this, refused work would look like work that closes
  // nothing and would pass for `[]`.
  if (typeof answer === 'string') throw new Error(answer)
  return heard
}

const share = (kind: string, id: string, email: string, level: string | null) =>
  run('shareWith', { kind, id, who: { type: 'USER', id: email }, level, keepsOpen: true })
const edit = (id: string, patch: object, operation?: 'create') =>
  call('ada', `POST /tasks/${id}/edits`, taskEdit(patch, operation))
const manage = (membership_id: string, action: object) =>
  run('manageMembership', { workspace_id: 'workspace', membership_id, ...action })

test('whoever may have lost something is named, with what it is about', async () => {
  for (const id of ['plans', 'wages', 'ideas'])
    await call('ada', 'POST /entities/List', { id, name: id, space_id: 'studio', is_private: id === 'wages' })
  await edit('tent', { title: 'Tent', list_id: 'plans' }, 'create')

  // What opens something, or leaves everybody where they were, closes nothing.
  expect(await losses(() => share('List', 'plans', gil, 'VIEW'))).toEqual([])
  // Only names that were in the old list and are absent from the new one count, so adding people
  // yields no loss.
  expect(await losses(() => edit('tent', { title: 'Tents', assignee_emails: [bea, gil], followers: [bea] }))).toEqual(
    [],
  )
  // From [bea, gil] to [bea] only gil is missing.
  expect(await losses(() => edit('tent', { assignee_emails: [bea] }))).toEqual([{ people: [gil], places: ['tent'] }])
  // No `people` here: `wages` is private and `plans` is not, so the move may close the task to
  // anybody who reached it before.
  expect(await losses(() => edit('tent', { list_id: 'wages' }))).toEqual([{ places: ['tent'] }])
  expect(await losses(() => share('List', 'plans', gil, null))).toEqual([{ people: [gil], places: ['plans'] }])
  const close = () => run('openToWorkspace', { kind: 'List', id: 'plans', isOpen: false })
  expect(await losses(close)).toContainEqual({ places: ['plans'] })

  const { id: team_id } = await run('createTeam', { name: 'Crew', member_emails: [bea, gil] }, 'crew')
  const leave = () => run('updateTeam', { team_id, members: { remove: [gil] } })
  expect(await losses(leave)).toEqual([{ people: [gil], places: ['workspace'] }])
  // Gil has left the team by now, so its end can name only bea.
  expect(await losses(() => run('deleteTeam', { team_id }))).toEqual([{ people: [bea], places: ['workspace'] }])

  const ofBea = [{ people: [bea], places: ['workspace'] }]
  // Gives back a function, so that `losses` can empty `heard` before the change starts.
  const setRole = (role_id: string) => () => manage('member-bea', { action: 'change_role', role_id })
  expect(await losses(setRole('workspace-guest'))).toEqual(ofBea)
  const role = { name: 'Buyer', preset: 'user', permissions: {}, color: '#112233', is_default: false }
  const { id: role_id } = await run('saveRole', role, 'buyer')
  await setRole(role_id)()
  // Bea's membership stays untouched: she loses something because the preset of the role that she
  // holds falls from user to guest.
  expect(await losses(() => run('saveRole', { ...role, role_id, preset: 'guest' }))).toEqual(ofBea)
  expect(await losses(() => manage('member-bea', { action: 'remove' }))).toContainEqual(ofBea[0])
})

test('guests whose role is deleted lose nothing by it that only members have', async () => {
  const visitor = { name: 'Visitor', preset: 'guest', permissions: {}, color: '#112233', is_default: false }
  const { id: role_id } = await run('saveRole', visitor, 'visitor')
  await manage('member-gil', { action: 'change_role', role_id })
  // Emptied only after the setup, since the test above and the change of role report into the same
  // array.
  closedTo = []
  expect(await run('deleteRole', { role_id })).toEqual({ moved: 1 })
  expect(closedTo).toEqual([])
})
