import { useMemo, useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { setLibraryAccess } from '#client/documents/data.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { PublicLinks } from '#client/documents/sharing/PublicLinks.tsx'
import { useNodes } from '#client/documents/useNodes.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import type { LibraryKind } from '#common/documents/functions.ts'

/** From this rank on people decide about an item. */
const MANAGES = 4

/** What the dialog that shares an item of the library says beside its people. */
export default function DocumentSharingSettings({ kind, id }: { kind: LibraryKind; id: string }) {
  const t = useText()
  const { known: record } = useRecord(kind, id)
  const known = useMemo(() => (record ? [{ kind, record }] : []), [kind, record])
  const [item] = useNodes(known)
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  if (!item) return null
  const { rank, inheritAccess, ownDownloadAllowed = true, downloadAllowed } = item
  async function change(patch: { inherit_access?: boolean; download_allowed?: boolean }) {
    setIsBusy(true)
    try {
      await setLibraryAccess({ kind, id, ...patch })
      setProblem(undefined)
    } catch (error) {
      setProblem(error)
    }
    setIsBusy(false)
  }
  const isClosed = isBusy || rank < MANAGES
  return (
    <div className="grid justify-items-start gap-sm">
      {kind !== 'DocumentLibrary' && (
        <Checkbox
          checked={inheritAccess}
          disabled={isClosed}
          onCheckedChange={inherit_access => void change({ inherit_access })}
        >
          {t('Inherit access from parent folder')}
        </Checkbox>
      )}
      <Checkbox
        checked={ownDownloadAllowed}
        disabled={isClosed}
        onCheckedChange={download_allowed => void change({ download_allowed })}
      >
        {t('Allow downloads')}
      </Checkbox>
      {ownDownloadAllowed && !downloadAllowed && (
        <small className="text-muted">{t('Downloads are restricted by a parent folder.')}</small>
      )}
      {rank >= MANAGES && <PublicLinks kind={kind} id={id} />}
      <ErrorNotice error={problem} />
    </div>
  )
}
