import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import VaultItemEditorModal from '#client/vault/items/VaultItemEditorModal.tsx'
import { vaultApi } from '#client/vault/shared/vaultApi.ts'
import { saveVaultItem } from '#client/vault/shared/vaultItems.ts'
import type { VaultItemRow } from '#client/vault/shared/vaultState.ts'

const yard = { id: 'yard', name: 'Yard' }
/**
 * vi.mock is moved above the imports, so what its factory uses has to be created by vi.hoisted.
 * The tests change this one object in place, and the mocked hook returns it at each call.
 */
const access = vi.hoisted(() => ({ workspace: { id: 'yard' }, isMember: true }))
vi.mock('#client/core/access/useWorkspaceAccess.ts', () => ({ useWorkspaceAccess: () => access }))
// Keeps the other exports of the module and replaces only useRecords, which answers with the one
// workspace whatever is asked for.
vi.mock('#client/core/data/useRecords.ts', async actual => ({
  ...(await actual<object>()),
  // `yard` needs no vi.hoisted, because it is read only when a component calls the hook, long
  // after this module has run.
  useRecords: () => ({ records: [yard] }),
}))
/**
 * Takes the place of the stored drafts, by item. A test can look into it and also put a draft
 * back.
 */
const drafts = vi.hoisted(() => new Map<string, object>())
vi.mock('#client/vault/shared/vaultDrafts.ts', () => ({
  readVaultDraft: async (item: string) => drafts.get(item),
  // Stores a copy, so that later changes to the editor's object do not reach a draft that was
  // already kept.
  keepVaultDraft: async (item: string, draft: object) => drafts.set(item, structuredClone(draft)),
  forgetVaultDraft: (item: string) => void drafts.delete(item),
}))
// Saves nothing and succeeds. The calls are counted by the last test, and the two before it do not
// get as far as saving.
vi.mock('#client/vault/shared/vaultItems.ts', () => ({ saveVaultItem: vi.fn<() => Promise<void>>(async () => {}) }))

test('who would lose an item is named before it goes to a company vault', async () => {
  const listOutsiders = vi
    .spyOn(vaultApi, 'listOutsiders')
    .mockResolvedValue([{ id: 'bea', email: '', full_name: 'Bea' }])
  // Personal and shared with two people: moving it to a company vault can take it away from
  // somebody. The cast allows leaving out what this test does not need.
  const item = {
    id: 'bank',
    title: 'Bank',
    type: 'ACCOUNT',
    payload: { title: 'Bank' },
    tags: [],
    scope: 'PERSONAL',
    workspaceId: null,
    shareCount: 2,
    version: 1,
  } as unknown as VaultItemRow
  const does = vi.fn<() => void>()
  render(
    <AppDialogsProvider>
      <VaultItemEditorModal item={item} onSaved={does} onClose={does} />
    </AppDialogsProvider>,
  )
  fireEvent.click(await screen.findByRole('radio', { name: 'Company vault of Yard' }))
  fireEvent.click(screen.getByRole('button', { name: 'Save' }))
  // The question has to appear after "Save" and before anything is stored. It is left unanswered,
  // so saveVaultItem must not have been called by the end.
  const question = await screen.findByRole('dialog', { name: 'Take it away from others?' })
  expect(question.textContent).toContain('Bea')
  expect(listOutsiders).toHaveBeenCalledWith('bank', 'yard')
  expect(saveVaultItem).not.toHaveBeenCalled()
})

test('interns are not offered the company vault, which is closed to them', async () => {
  // Stays false for the test after this one as well, which does not choose a vault.
  access.isMember = false
  render(<VaultItemEditorModal onSaved={() => {}} onClose={() => {}} />, { wrapper: AppDialogsProvider })
  // Waits until the form is there. Without this, the missing radio button would prove nothing,
  // since an editor that is still loading has none either.
  await screen.findByRole('button', { name: 'Save' })
  expect(screen.queryByRole('radio', { name: 'Company vault of Yard' })).toBeNull()
})

// Both tabs start from one draft, but the second save must not go to the id of the first, or
// "Router" would overwrite "Bank".
test('two tabs that go on with the same draft make two items', async () => {
  async function openTab() {
    const tab = render(<VaultItemEditorModal onSaved={() => {}} onClose={() => {}} />, { wrapper: AppDialogsProvider })
    return { ...tab, title: await screen.findByRole('textbox', { name: 'Title *' }) }
  }
  const first = await openTab()
  fireEvent.change(first.title, { target: { value: 'Bank' } })
  // The draft is kept some time after the typing, so the test waits for it. An item that does not
  // exist yet has its draft under "new".
  await vi.waitFor(() => expect(drafts.has('new')).toBe(true))
  // Held on to here, because the editor may forget the draft once it has saved.
  const kept = drafts.get('new')!
  // `count` is the total number of saves so far, not the number from this tab.
  const save = async (count: number) => {
    fireEvent.click(screen.getByRole('button', { name: 'Save' }))
    await vi.waitFor(() => expect(saveVaultItem).toHaveBeenCalledTimes(count))
  }
  await save(1)
  // Leaves only one editor on the page, so that the searches for "Title *" and "Save" find a
  // single element.
  first.unmount()
  drafts.set('new', kept) // the other tab had read it before
  const second = await openTab()
  // Shows that the second tab really went on with the draft. With an empty form, two different ids
  // would be no surprise.
  expect(second.title).toHaveProperty('value', 'Bank')
  fireEvent.change(second.title, { target: { value: 'Router' } })
  await save(2)
  // The id is in the options, the second argument of saveVaultItem.
  const [one, other] = vi.mocked(saveVaultItem).mock.calls.map(([, options]) => options?.id)
  // Without this line, a first save with no id at all would also count as different from the
  // second.
  expect(one).toBeTruthy()
  expect(other).not.toBe(one)
})
