import { useState } from 'react'
import {
  countClosedWithin,
  openLibraryFile,
  orderLibraryItems,
  restoreLibraryItems,
  setLibraryFavorite,
  trashLibraryItems,
} from '#client/documents/data.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { downloadDocumentFile } from '#client/documents/shared/downloadDocumentFile.ts'
import { useClosedNote } from '#client/documents/shared/useClosedNote.ts'
import { restoreLast } from '#client/trash/shared/restoreLast.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import type { DocumentNode } from '#common/documents/documentNode.ts'

export const refOf = ({ resourceType: kind, id }: DocumentNode) => ({ kind, id })

/** What can be done with items, one thing after the other. */
export function useDocumentActions() {
  const t = useText()
  const sayClosed = useClosedNote()
  const { confirm } = useAppDialogs()
  const [isBusy, setIsBusy] = useState(false)
  async function run(work: () => Promise<unknown>, outcomes: { failed: string; done?: string }) {
    if (isBusy) return false
    setIsBusy(true)
    const isDone = await attempt(work, outcomes)
    setIsBusy(false)
    return isDone
  }

  const undo = (items: readonly DocumentNode[]) =>
    attempt(() => Promise.all(items.map(({ id }) => restoreLast(id))), { failed: t('Restoring has failed') })

  return {
    isBusy,
    toggleFavorite: ({ favorite, ...item }: DocumentNode) =>
      void attempt(() => setLibraryFavorite({ kind: item.resourceType, id: item.id, favorite: !favorite }), {
        failed: t('The change was not saved.'),
      }),
    download: ({ id, name }: DocumentNode) =>
      void run(() => downloadDocumentFile(name, () => openLibraryFile({ id, download: true })), {
        failed: t('“{0}” could not be downloaded', name),
      }),
    async trash(items: readonly DocumentNode[]) {
      if (isBusy) return false
      const [library] = items.filter(({ kind }) => kind === 'LIBRARY')
      setIsBusy(true)
      const closed = items.some(({ kind }) => kind !== 'FILE')
        ? await countClosedWithin({ items: items.map(refOf), __fresh: true, __timeoutMs: 3000 }).catch(() => 0)
        : 0
      setIsBusy(false)
      const isSure =
        (!library && !closed) ||
        (await confirm({
          tone: 'danger',
          title: library
            ? t('Move the library “{0}” to the trash?', library.name)
            : items.length === 1
              ? t('Move “{0}” to the trash?', items[0]!.name)
              : t('Move {0} items to the trash?', items.length),
          description: [library && t('Nobody finds its files then, until somebody restores it.'), sayClosed(closed)]
            .filter(Boolean)
            .join(' '),
          confirmLabel: t('Move to trash'),
          cancelLabel: t('Cancel'),
        }))
      if (!isSure) return false
      const isDone = await run(() => trashLibraryItems({ items: items.map(refOf) }), {
        failed: t('Nothing was moved to the trash.'),
      })
      if (isDone)
        toast({
          title:
            items.length === 1
              ? t('“{0}” is in the trash', items[0]!.name)
              : t('{0} items are in the trash', items.length),
          action: <ToastAction onClick={() => void undo(items)}>{t('Undo')}</ToastAction>,
        })
      return isDone
    },
    restore: (items: readonly DocumentNode[]) =>
      run(() => restoreLibraryItems({ ids: items.map(({ id }) => id) }), {
        failed: t('Restoring has failed'),
        done: t('Restored to where it was'),
      }),
    order: (parent_id: string, items: readonly DocumentNode[]) =>
      run(() => orderLibraryItems({ parent_id, items: items.map(refOf) }), { failed: t('The order was not saved.') }),
  }
}
