import { Suspense } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { updateLibraryItem } from '#client/documents/data.ts'
import { DocumentDateControl } from '#client/documents/details/DocumentDateControl.tsx'
import { DocumentTagEditor } from '#client/documents/details/DocumentTagEditor.tsx'
import { DocumentArt } from '#client/documents/list/DocumentArt.tsx'
import { priorityTones, statusTones } from '#client/documents/list/DocumentItemSummary.tsx'
import { useDocumentsPage } from '#client/documents/list/documentsPage.ts'
import { useText } from '#client/documents/shared/copy.ts'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { TextInPlace } from '#client/ui/editors/TextInPlace.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { ConnectedCrmRecords } from '#client/ui/frame/ConnectedCrmRecords.tsx'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { DOCUMENT_PRIORITIES, DOCUMENT_STATUSES } from '#common/documents/details.ts'
import { documentPriorityLabel, documentStatusLabel } from '#common/documents/documentFilters.ts'
import type { DocumentDetails as Details, DocumentNode } from '#common/documents/documentNode.ts'
import { formatDocumentSize } from '#common/documents/formatDocument.ts'
import type { DocumentPriority, DocumentStatus } from '#common/documents/records.ts'

const DescriptionEditor = lazyPage<{ item: DocumentNode }>(
  () => import('#client/documents/details/DescriptionEditor.tsx'),
  'DescriptionEditor',
)
const LibraryFieldValues = lazyPage<{ item: DocumentNode; onChange: (values: Record<string, unknown>) => unknown }>(
  () => import('#client/documents/details/LibraryFieldValues.tsx'),
  'LibraryFieldValues',
)

const DocumentActivityPanel = lazyPage<{ item: DocumentNode }>(
  () => import('#client/documents/activity/DocumentActivityPanel.tsx'),
  'DocumentActivityPanel',
)

/** All that is said of one item, to be changed where it stands. */
export function DocumentDetails({ item, onClose }: { item: DocumentNode; onClose: () => void }) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { download } = useDocumentsPage()
  const personOf = usePersonOf()
  const { resourceType: kind, id, details } = item
  const isClosed = item.rank < 3
  const save = (change: { name?: string; details?: Partial<Details> }) =>
    attempt(() => updateLibraryItem({ kind, id, ...change }), { failed: t('The change was not saved.') })
  const author = personOf(item.createdBy).name

  return (
    <>
      <header className="document-pane-head">
        <h2>{t('Details')}</h2>
        {item.kind === 'FILE' && <ConnectedCrmRecords sourceEntity="DocumentEntry" sourceId={id} />}
        {item.kind === 'FILE' && item.downloadAllowed && (
          <RiridaIconButton label={t('Download')} disabled={!item.available} onClick={() => download(item)}>
            <RiridaDownload size={16} />
          </RiridaIconButton>
        )}
        <RiridaIconButton label={t('Close')} onClick={onClose}>
          <RiridaClose size={16} />
        </RiridaIconButton>
      </header>
      <div className="document-pane-body">
        {item.kind === 'FILE' && (
          <div className="document-peek">
            <DocumentArt key={id} item={item} size={40} isLarge />
          </div>
        )}
        <TextInPlace
          key={`name ${id}`}
          label={t('Name')}
          value={item.name}
          readOnly={isClosed}
          onSave={name => save({ name })}
          className="type-h3"
        />
        <dl className="document-facts">
          <dt>{t('Status')}</dt>
          <dd>
            <ChoiceMenu
              value={details.status}
              options={DOCUMENT_STATUSES.map(({ value }) => ({ value, look: documentStatusLabel(value, language) }))}
              onChange={status => void save({ details: { status: status as DocumentStatus } })}
            >
              <button
                type="button"
                disabled={isClosed}
                aria-label={`${t('Status')}: ${documentStatusLabel(details.status, language)}`}
              >
                <Badge className={statusTones[details.status]}>{documentStatusLabel(details.status, language)}</Badge>
              </button>
            </ChoiceMenu>
          </dd>
          <dt>{t('Priority')}</dt>
          <dd>
            <ChoiceMenu
              value={details.priority}
              options={DOCUMENT_PRIORITIES.map(({ value }) => ({
                value,
                look: documentPriorityLabel(value, language),
              }))}
              onChange={priority => void save({ details: { priority: priority as DocumentPriority } })}
            >
              <button
                type="button"
                disabled={isClosed}
                aria-label={`${t('Priority')}: ${documentPriorityLabel(details.priority, language)}`}
              >
                <Badge className={priorityTones[details.priority]}>
                  {documentPriorityLabel(details.priority, language)}
                </Badge>
              </button>
            </ChoiceMenu>
          </dd>
          <dt>{t('Dates')}</dt>
          <dd>
            <DocumentDateControl
              label={t('Dates')}
              startDate={details.startDate}
              dueDate={details.dueDate}
              disabled={isClosed}
              onChange={dates => save({ details: dates })}
            />
          </dd>
          <dt>{t('Tags')}</dt>
          <dd>
            <DocumentTagEditor
              key={id}
              value={details.tags}
              disabled={isClosed}
              onChange={tags => void save({ details: { tags } })}
            />
          </dd>
          <Suspense>
            <LibraryFieldValues key={id} item={item} onChange={values => save({ details: { values } })} />
          </Suspense>
          {item.kind === 'FILE' && (
            <>
              <dt>{t('Size')}</dt>
              <dd>{formatDocumentSize(item.size, language)}</dd>
            </>
          )}
          <dt>{t('Added by')}</dt>
          <dd>
            <bdi>{author}</bdi>
          </dd>
          <dt>{t('Modified')}</dt>
          <dd>{formatDate(item.updatedAt, { dateStyle: 'medium', timeStyle: 'short' })}</dd>
        </dl>
        <Suspense fallback={<Skeleton className="h-40" />}>
          <DescriptionEditor key={id} item={item} />
          <DocumentActivityPanel key={`activity ${id}`} item={item} />
        </Suspense>
      </div>
    </>
  )
}
