import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useText } from '#client/email/copies/copy.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'

const NativeEmailSubmittedLocations = lazyPage(
  () => import('#client/email/copies/NativeEmailSubmittedLocations.tsx'),
  'default',
)

interface OriginalCopiesProps {
  connectionId: string
  folderId: string
}

/** Leads from a folder to the copies of sent mails that lie there, if there are any. */
export function OriginalCopies({ connectionId, folderId }: OriginalCopiesProps) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  const { records } = useRecords('OutgoingEmail', {
    query: { connectionId, copyFolderIds: folderId },
    sort: '-created_date',
    projection: 'row',
    limit: 50,
  })
  if (!records.length) return null
  return (
    <>
      <Chip aria-haspopup="dialog" onClick={() => setIsOpen(true)}>
        {t('Original copies')}
      </Chip>
      {isOpen && (
        <LateContent name={folderId}>
          <NativeEmailSubmittedLocations
            connectionId={connectionId}
            folderId={folderId}
            onClose={() => setIsOpen(false)}
          />
        </LateContent>
      )}
    </>
  )
}
