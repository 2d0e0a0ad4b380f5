import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { SpaceCreateModal } from '#client/spaces/actions/SpaceCreateModal.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { catalogueItems, type TemplateItem } from '#common/templates/catalogue.ts'

const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } })
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))

function open(space?: Partial<RecordOf<'Space'>>, template?: TemplateItem) {
  const onSave = vi.fn<(draft: object) => Promise<void>>(async () => {})
  render(
    <SpaceCreateModal
      space={space as RecordOf<'Space'>}
      template={template}
      workspaceId=""
      currentUserEmail="Ada@example.com"
      onClose={() => {}}
      onSave={onSave}
    />,
  )
  return onSave
}

test('a new space is its maker’s alone, and begins with a folder and a list in it, also without names', async () => {
  const onSave = open().mockRejectedValueOnce(new Error('Nobody is there.'))
  type('Name', '  ')
  press('Next')
  type('Name', ' Marketing ')
  press('Next')
  fireEvent.click(await screen.findByRole('radio', { name: 'Folder + list' }))
  press('Create')
  await screen.findByText('Nobody is there.')
  press('Create')
  await waitFor(() => expect(onSave).toHaveBeenCalledTimes(2))
  expect(onSave.mock.lastCall![0]).toMatchObject({
    name: 'Marketing',
    is_private: true,
    member_emails: ['ada@example.com'],
    initial_items: [
      { type: 'folder', name: 'New folder' },
      { type: 'list', name: 'New list' },
    ],
  })
})

test('of a space that was there before, only what has changed is saved', async () => {
  const onSave = open({ name: 'Board', is_private: true, member_emails: ['bea@example.com'] })
  type('Description', 'Who decides')
  press('Save')
  // Its name may be another one by now.
  await waitFor(() => expect(onSave).toHaveBeenLastCalledWith({ description: 'Who decides' }))
  fireEvent.click(screen.getByRole('switch', { name: /Private space/ }))
  await waitFor(() => expect(screen.getByRole('button', { name: 'Save' }).ariaBusy).not.toBe('true'))
  press('Save')
  const opened = { description: 'Who decides', is_private: false, member_emails: [] }
  await waitFor(() => expect(onSave).toHaveBeenLastCalledWith(opened))
})

test('a space from a template has its name and its content, and asks for no first folder', async () => {
  const template = catalogueItems('space', 'en')[0]!
  const onSave = open(undefined, template)
  press('Create')
  await waitFor(() => expect(onSave).toHaveBeenCalled())
  const [draft] = onSave.mock.lastCall!
  expect(draft).toMatchObject({
    name: 'Software',
    template: { creation_template_id: 'software', setup_language: 'en' },
  })
  expect(draft).not.toHaveProperty('initial_items')
})
