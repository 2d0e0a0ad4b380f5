import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { DocumentTabs } from '#client/documents/shared/DocumentTabs.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { LockedDrawing } from '#client/ui/kit/drawings.tsx'

/** Takes the place of an item that is gone, or that the person may not see. */
export function ClosedDocument({ id }: { id: string }) {
  const t = useText()
  return (
    <main className="documents-page">
      <section className="documents-main" data-id={id}>
        <DocumentTabs current="Documents" />
        <AppEmptyState
          illustration={<LockedDrawing />}
          title={t('This is not here')}
          description={t('It was deleted, or you may not see it any more.')}
          action={
            <Button asChild variant="secondary">
              <Link to={createPageUrl('Documents')}>{t('All files')}</Link>
            </Button>
          }
        />
      </section>
    </main>
  )
}
