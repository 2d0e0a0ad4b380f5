import { builtInRoleId } from '#common/roles/roleLevels.ts'
import { type Changing, replaceIn } from '#server/core/feature.ts'
import { createTask } from '#server/tasks/shared/changeTask.ts'
import { createWorkspace } from '#server/workspaces/shared/createWorkspace.ts'
import { invite, sendInvitation } from '#server/workspaces/shared/invitations.ts'

const maya = 'maya@example.com'
const deniz = 'deniz@example.com'
const owner = 'owner'

const spaces = {
  'Summer collection': {
    Photography: [
      ['Book the studio for the first week of May', 'done', owner],
      ['Choose twelve pieces for the cover', 'review', maya],
      ['Find a second photographer', 'in_progress', deniz],
      ['Plan the order of the shots', 'todo', maya],
      ['Return the borrowed lights', 'todo'],
    ],
    Catalogue: [
      ['Write the first page', 'in_progress', maya],
      ['Check all prices', 'todo', owner],
      ['Ask three printers for an offer', 'done', deniz],
      ['Translate the captions', 'todo'],
    ],
  },
  'Online shop': {
    'This week': [
      ['The basket forgets the size', 'in_progress', deniz],
      ['Show delivery times before the payment', 'review', deniz],
      ['Answer the questions about returns', 'todo', maya],
    ],
    Ideas: [
      ['Gift cards', 'todo'],
      ['Let customers reserve a fitting', 'todo'],
    ],
  },
} satisfies Record<string, Record<string, [title: string, status: string, assignee?: string][]>>

/** Fills a new workspace with a small team's work, for people who look around for the first time. */
export async function createExample(c: Changing) {
  const workspace = await createWorkspace(c, crypto.randomUUID(), 'Linden & Co')
  const inside = c.systemIn(workspace.id)
  for (const [name, lists] of Object.entries(spaces)) {
    const space = await inside.create('Space', { name })
    for (const [name, tasks] of Object.entries(lists)) {
      const list = await inside.create('List', { name, space_id: space.id })
      for (const [title, status, assignee] of tasks as [string, string, string?][]) {
        const assignee_emails = assignee ? [assignee === owner ? c.caller.email : assignee] : []
        await createTask(replaceIn(c, { ...inside, asSystem: inside }), {
          title,
          status,
          list_id: list.id,
          assignee_emails,
        })
      }
    }
  }
  for (const user_email of [maya, deniz]) {
    const { id } = await invite(c, workspace.id, {
      user_email,
      role_id: builtInRoleId(workspace.id, 'user'),
      language: 'en',
    })
    await c.start(sendInvitation, { workspace: workspace.id, invite: id })
  }
  return workspace
}
