import { Link, Navigate } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { DocumentTabs } from '#client/documents/shared/DocumentTabs.tsx'
import { ClosedItem } from '#client/sharing/shared/ClosedItem.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'

interface ClosedDocumentProps {
  kind: 'DocumentFolder' | 'DocumentEntry'
  id: string
}

/** Takes the place of an item that is gone, or that the person may not see. A link to a folder can lead to a file, too. */
export function ClosedDocument({ kind, id }: ClosedDocumentProps) {
  const t = useText()
  const { record: file, isLoading } = useRecord('DocumentEntry', id)
  if (file) return <Navigate replace to={createPageUrl('Documents', { file: id })} />
  return (
    <main className="documents-page">
      <section className="documents-main">
        <DocumentTabs current="Documents" />
        {isLoading ? (
          <WaitingRows className="h-row" />
        ) : (
          <ClosedItem
            kind={kind}
            id={id}
            title={t('This is not here')}
            back={
              <Button asChild variant="secondary">
                <Link to={createPageUrl('Documents')}>{t('All files')}</Link>
              </Button>
            }
          />
        )}
      </section>
    </main>
  )
}
