import '#client/documents/docs/docs.css'
import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/documents/docs/copy.ts'
import { DocText } from '#client/documents/docs/DocText.tsx'
import { useDocEditing } from '#client/documents/docs/useDocEditing.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import type { RecordOf } from '#common/core/records.ts'
import { joinDocTexts } from '#common/documents/docs/joinDocTexts.ts'

/** The texts that were saved, one beside the other. */
export default function DocVersions({ id, version, onClose }: { id: string; version?: string; onClose: () => void }) {
  const t = useText()
  const { record: doc, error, reload } = useRecord('Doc', id)
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent className="md:w-[920px]" aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>{t('Earlier versions')}</DialogTitle>
        </DialogHeader>
        {doc ? (
          <Versions doc={doc} version={version} onClose={onClose} />
        ) : (
          <UnreadRecords error={error} reload={reload} />
        )}
      </DialogContent>
    </Dialog>
  )
}

function Versions({ doc, version, onClose }: { doc: RecordOf<'Doc'>; version?: string; onClose: () => void }) {
  const t = useText()
  const { formatDate } = useDates()
  const { confirm } = useAppDialogs()
  const { user } = useAuth()
  const personOf = usePersonOf(doc.workspace_id)
  const editing = useDocEditing(doc)
  const { isBehind, isUnsaved, isSaving, mayEdit } = editing
  const versions = useRecords('DocRevision', {
    query: { doc_id: doc.id },
    sort: '-revision',
    projection: 'doc_list',
    limit: 50,
  })
  const [chosen = versions.records[0]?.id, choose] = useState(version)
  const { record: shown, error, reload } = useRecord('DocRevision', chosen)
  const begun = versions.records.find(({ revision }) => isBehind && revision === editing.base)
  const { record: before } = useRecord('DocRevision', begun?.id)
  const replaces = !before || joinDocTexts(before, { title: editing.title, body_rich: editing.body }, doc).replaces
  // The newest can be one's own, if somebody has typed on while that was being saved.
  const others = versions.records.find(
    ({ revision, created_by }) => revision > editing.base && created_by !== user?.email,
  )
  const nameOf = (email: string) => personOf(email).name

  async function restore() {
    const isSure =
      !isUnsaved ||
      (await confirm({
        title: t('Give up what you have typed?'),
        description: t('Your text is not saved yet. This version takes its place.'),
        confirmLabel: t('Restore this version'),
        cancelLabel: t('Cancel'),
        tone: 'danger',
      }))
    if (isSure && shown && (await editing.restoreDocRevision(shown))) onClose()
  }
  async function takeTheirs() {
    const isSure = await confirm({
      title: t('Give up what you have typed?'),
      description: t('You go on with the text that is saved now.'),
      confirmLabel: t('Give up my text'),
      cancelLabel: t('Cancel'),
      tone: 'danger',
    })
    if (!isSure) return
    editing.giveUp()
    onClose()
  }

  const isNewest = shown?.revision === doc.revision
  return (
    <>
      {isBehind && versions.records[0] && (
        <Notice className="mt-md">
          {t('{0} has saved another text while you were writing.', nameOf((others ?? versions.records[0]).created_by))}{' '}
          {replaces
            ? t('Saving yours replaces it. Theirs stays under “Earlier versions”.')
            : t('Saving yours keeps both.')}
        </Notice>
      )}
      <div className="doc-versions-panes">
        <ul aria-label={t('Earlier versions')}>
          {versions.records.map(({ id, revision, created_by, created_date, change_summary }) => (
            <li key={id}>
              <button type="button" aria-current={id === chosen || undefined} onClick={() => choose(id)}>
                <b>{formatDate(created_date, { dateStyle: 'medium', timeStyle: 'short' })}</b>
                <small>
                  <bdi>{nameOf(created_by)}</bdi>
                  {revision === doc.revision && ` · ${t('Saved now')}`}
                  {change_summary && ` · ${t('Restored')}`}
                </small>
              </button>
            </li>
          ))}
          {versions.hasMore && (
            <Button variant="link" onClick={versions.loadMore}>
              {t('Show more')}
            </Button>
          )}
        </ul>
        <section aria-label={shown?.title} className="doc-version-text">
          {shown ? (
            <DocText title={shown.title} html={shown.body_rich} />
          ) : (
            <UnreadVersion error={versions.error ?? error} reload={versions.error ? versions.reload : reload} />
          )}
        </section>
      </div>
      {mayEdit && (
        <DialogFooter>
          {isBehind && (
            <Button variant="ghost" disabled={isSaving} onClick={() => void takeTheirs()}>
              {t('Give up my text')}
            </Button>
          )}
          {shown && !isNewest && (
            <Button variant="secondary" disabled={isSaving} onClick={() => void restore()}>
              {t('Restore this version')}
            </Button>
          )}
          {isBehind && (
            <Button
              busy={isSaving}
              onClick={() => void editing.saveDoc({ isOnTop: true }).then(isSaved => isSaved && onClose())}
            >
              {replaces ? t('Save mine on top') : t('Save')}
            </Button>
          )}
        </DialogFooter>
      )}
    </>
  )
}

const UnreadVersion = ({ error, reload }: { error: Error | null; reload: () => void }) =>
  error ? <UnreadRecords error={error} reload={reload} /> : <Skeleton className="h-40" />
