/*
 * Shows the opened vault: a searchable list of folders and items, a pane for the selected item,
 * and the editor when something is written. The address holds the folder, the item and the trash
 * view, while the search text and the open editor live in component state. Rows and menus act
 * through the vault context provided here, whose calls change the address or the vault, and the
 * list is then derived anew from both. Focus is passed between row and pane through a ref and a
 * look into the list.
 */
import '#client/vault/items/vault.css'
import { Suspense, useCallback, useMemo, useRef, useState } from 'react'
import { useSearchParams } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { RiridaFolderPlus } from '#client/ui/icons/RiridaFolderPlus.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Count } from '#client/ui/kit/Count.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { openVaultAccess } from '#client/vault/access/openVaultAccess.ts'
import { openVaultFolder } from '#client/vault/access/openVaultFolder.ts'
import { useText } from '#client/vault/items/copy.ts'
import { useVaultActions } from '#client/vault/items/useVaultActions.tsx'
import { useWaitingRequests } from '#client/vault/items/useWaitingRequests.ts'
import { VaultContext } from '#client/vault/items/VaultContext.ts'
import { VaultItemDetail } from '#client/vault/items/VaultItemDetail.tsx'
import { FolderRow, ItemRow } from '#client/vault/items/VaultRow.tsx'
import { visibleItems } from '#client/vault/items/visibleItems.ts'
import { buildVaultSearchIndex } from '#client/vault/shared/buildVaultSearchIndex.ts'
import { useVault } from '#client/vault/shared/useVault.ts'
import { vaultApi } from '#client/vault/shared/vaultApi.ts'
import { refreshVault } from '#client/vault/shared/vaultItems.ts'
import { lockVault } from '#client/vault/shared/vaultKeys.ts'
import type { VaultItemRow } from '#client/vault/shared/vaultState.ts'

/**
 * The editor's code is loaded when it is first needed, which is why it is drawn inside a Suspense.
 */
const VaultItemEditorModal = lazyPage<{
  item?: VaultItemRow
  folderId?: string | null
  onSaved: (id: string) => void
  onClose: () => void
}>(() => import('#client/vault/items/VaultItemEditorModal.tsx'), 'VaultItemEditorModal')

/** The open vault: its folders and items, and beside them all that one of them says. */
export default function VaultWorkbench() {
  const t = useText()
  const isPhone = usePhoneLayout()
  const { items, folders, loadState, error, session } = useVault()
  const [search, setSearch] = useSearchParams()
  // Not part of the address, so typing leaves no trail of steps to go back through.
  const [typed, setTyped] = useState('')
  /** What the editor writes: an item, or a new one. */
  const [written, write] = useState<{ item?: VaultItemRow }>()
  const { answer: siteIcons } = useAnswer(vaultApi.getSiteIcons)

  const isTrash = search.get('view') === 'trash'
  const waiting = useWaitingRequests()
  // An id in the address that fits no folder gives undefined, and the page shows the whole vault
  // instead of failing.
  const folder = folders.find(({ id }) => id === search.get('folder'))
  // Looked up among all items and not just the rows shown, so the pane stays open while a search
  // hides its row.
  const selected = items.find(({ id }) => id === search.get('item'))

  /** The address says what is open, so that the way back leads out of it. */
  const go = useCallback(
    (change: Record<string, string | undefined>, replace = false) =>
      setSearch(
        now => {
          // Works on a copy of the newest parameters and touches only the names it is given. From
          // folder=a and item=b, a change of item to undefined leaves folder=a.
          const next = new URLSearchParams(now)
          for (const [name, value] of Object.entries(change)) {
            if (value) next.set(name, value)
            else next.delete(name)
          }
          return next
        },
        { replace },
      ),
    [setSearch],
  )
  // If the item concerned is the one open, its pane closes. The entry is replaced, so that the way
  // back does not lead to that item again.
  const actions = useVaultActions(id => {
    if (id === search.get('item')) go({ item: undefined }, true)
  })
  const isOpen = !!selected
  // A ref, since it only carries a wish from the press to the mounting of the pane and needs no
  // render of its own.
  const isFocusWanted = useRef(false)
  const open = (item: VaultItemRow, isByKeyboard = false) => {
    isFocusWanted.current = isByKeyboard
    // The first item adds a step to the history, and going from one item to the next replaces it.
    // After looking at three items, a single step back closes the pane.
    go({ item: item.id }, isOpen)
  }
  const list = useRef<HTMLDivElement>(null)
  const closeItem = () => {
    // Has to be found before the address changes, because the mark aria-current goes away with the
    // selection.
    const row = list.current?.querySelector<HTMLElement>('[aria-current]')
    go({ item: undefined })
    // Gives the focus back to the row that was open, without making the list jump. The row may be
    // missing if a search hides it, and then nothing is focused.
    row?.focus({ preventScroll: true })
  }
  // Clears the search, the open item and the trash view as well, since each of them would
  // otherwise carry over into the folder. Without an id it leads back to the whole vault.
  const openFolder = (id?: string) => {
    setTyped('')
    go({ folder: id, item: undefined, view: undefined })
  }

  // Built again only when the items change, so a keystroke in the search filters the index without
  // rebuilding it.
  const index = useMemo(() => buildVaultSearchIndex(items), [items])
  const folderId = folder?.id
  const shown = useMemo(
    () => visibleItems(index, { isTrash, folderId, text: typed }),
    [index, isTrash, folderId, typed],
  )
  // Keeps one identity, because React calls a changed ref function again on each render. The pane
  // is keyed by its item, so this runs for each newly opened item, and the wish for focus is used
  // up after one pane.
  const focusPane = useCallback((pane: HTMLElement | null) => {
    if (pane && isFocusWanted.current) pane.focus()
    if (pane) isFocusWanted.current = false
  }, [])
  // Folders belong to the top level. In the trash, inside a folder or during a search only items
  // are listed; a search of blanks alone does not count as one.
  const areFoldersShown = !isTrash && !folder && !typed.trim()
  const selectedId = selected?.id
  // Gets a new identity only when another item is selected, which is the one thing besides the
  // item that a row depends on.
  const draw = useCallback(
    (item: VaultItemRow) => <ItemRow key={item.id} item={item} isSelected={item.id === selectedId} />,
    [selectedId],
  )
  // The catch keeps a failed refresh from ending as an unhandled rejection.
  const reload = () => void refreshVault().catch(() => {})
  // The empty object opens the editor without an item, which makes a new one; undefined would mean
  // that no editor is open.
  const create = () => write({})

  // The order of the checks matters: still unread, then rows, then the reasons for an empty list
  // from the most particular to the most general.
  function content() {
    // Applies only while there is nothing at all to show. Items already at hand stay visible when
    // a later refresh fails, with a notice above them.
    if (!items.length && !folders.length && loadState !== 'ready')
      return <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />
    // Folders alone are enough for a list, so a vault with one empty folder is not called empty.
    // The count next to a folder leaves out items that are not active.
    if (shown.length || (areFoldersShown && folders.length))
      return (
        <>
          {areFoldersShown && (
            <ul>
              {folders.map(each => (
                <FolderRow
                  key={each.id}
                  folder={each}
                  count={items.filter(item => item.folderId === each.id && item.status === 'ACTIVE').length}
                />
              ))}
            </ul>
          )}
          <LongList as="ul" rows={shown} rowHeight={isPhone ? '60px' : undefined}>
            {draw}
          </LongList>
        </>
      )
    // Checked ahead of the trash and the folder, so that a search without a match there says so
    // and does not claim that the place is empty.
    if (typed.trim())
      return (
        <AppEmptyState
          title={t('Nothing found')}
          action={
            <Button variant="secondary" onClick={() => setTyped('')}>
              {t('Show everything')}
            </Button>
          }
        />
      )
    if (isTrash)
      return (
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={t('The trash is empty')}
          description={t('What you move here stays until you delete it for good.')}
        />
      )
    // Reached without a search and outside the trash, so adding an item is the sensible next step;
    // it goes into the folder that is open.
    return (
      <AppEmptyState
        illustration={<EmptyListDrawing />}
        title={folder ? t('This folder is empty') : t('Your vault is empty')}
        description={t('Keep passwords, cards, notes and phone numbers here. Only you can read them.')}
        action={<Button onClick={create}>{t('Add the first item')}</Button>}
      />
    )
  }

  const title = isTrash ? t('Trash') : (folder?.name ?? t('Vault'))
  // Escape closes the pane only if the key was pressed inside its own DOM. React also passes up
  // events from dialogs drawn elsewhere through a portal, and without the check closing one of
  // those would close the pane too. After a save the saved item is opened, replacing the history
  // entry if a pane was already open.
  return (
    <VaultContext
      value={{
        ...actions,
        folders,
        siteIcons,
        userId: session?.userId ?? '',
        open,
        openFolder,
        // Opens the editor on the row as it is at this moment. The editor holds its own copy from
        // then on and learns of newer versions through a conflict on saving.
        edit: item => write({ item }),
      }}
    >
      <main className="vault-page" data-has-item={isOpen || undefined}>
        <section className="vault-main">
          <AppPageHeader
            eyebrow={
              (folder || isTrash) && (
                <button type="button" className="vault-up" onClick={() => openFolder()}>
                  {t('Vault')}
                </button>
              )
            }
            title={<bdi>{title}</bdi>}
            actions={
              <>
                {!isTrash && !folder && (
                  <RiridaIconButton label={t('New folder')} onClick={() => openVaultFolder()}>
                    <RiridaFolderPlus size={16} />
                  </RiridaIconButton>
                )}
                <RiridaIconButton
                  label={waiting ? t('Access & security: {0} ask you', waiting) : t('Access & security')}
                  className="vault-access"
                  onClick={() => openVaultAccess()}
                >
                  <RiridaPlainPeople size={16} />
                  <Count value={waiting} tone="danger" />
                </RiridaIconButton>
                <RiridaIconButton
                  label={t('Trash')}
                  aria-pressed={isTrash}
                  onClick={() => go({ view: isTrash ? undefined : 'trash', folder: undefined, item: undefined })}
                >
                  <RiridaTrash size={16} />
                </RiridaIconButton>
                <RiridaIconButton label={t('Lock')} onClick={lockVault}>
                  <RiridaLock size={16} />
                </RiridaIconButton>
                {!isTrash && (
                  <Button variant={isOpen ? 'secondary' : 'default'} onClick={create}>
                    <RiridaPlus size={16} />
                    {t('New item')}
                  </Button>
                )}
              </>
            }
          />
          <RiridaSearchInput
            aria-label={t('Search')}
            placeholder={t('Find by name, user name or website')}
            value={typed}
            onChange={event => setTyped(event.target.value)}
            className="vault-search"
          />
          <div ref={list} className="vault-list">
            {loadState === 'error' && items.length > 0 && (
              <Notice onRetry={reload}>{t('What has changed since could not be read.')}</Notice>
            )}
            {content()}
          </div>
        </section>
        {selected && (
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- Escape does what its button does
          <aside
            key={selected.id}
            ref={focusPane}
            tabIndex={-1}
            aria-label={selected.title}
            className="vault-pane"
            onKeyDown={({ key, target, currentTarget }) =>
              key === 'Escape' && currentTarget.contains(target as Node) && closeItem()
            }
          >
            <VaultItemDetail item={selected} onClose={closeItem} />
          </aside>
        )}
        {written && (
          <Suspense>
            <VaultItemEditorModal
              item={written.item}
              folderId={folderId}
              onSaved={id => go({ item: id }, isOpen)}
              onClose={() => write(undefined)}
            />
          </Suspense>
        )}
      </main>
    </VaultContext>
  )
}
