/*
 * Shows the stored versions of one template in a dialog, newest first. The kind of the template
 * gives the kind of its version records, which are read by the id of the template and drawn as
 * they were written, with their variables still in them. It works for messages and emails; a
 * subject appears where a version has one. Nothing can be changed from here.
 */
import { useRecords } from '#client/core/data/useRecords.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/messaging/templates/copy.ts'
import { usePurposeLabel } from '#client/crm/messaging/templates/usePurposeLabel.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { templateDirection } from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import type { TemplateKind } from '#common/crm/messaging/templates/records.ts'

interface TemplateHistoryProps {
  /**
   * Must be the kind that the template belongs to, since the name of the version records is built
   * from it and the two are not tied together by the types.
   */
  kind: TemplateKind
  template: RecordOf<TemplateKind>
  onClose: () => void
}

/** All that a template has said, the newest first. */
export default function TemplateHistory({ kind, template: { id, name }, onClose }: TemplateHistoryProps) {
  const t = useText()
  const purposeLabel = usePurposeLabel()
  // 'CrmMessageTemplate' becomes 'CrmMessageTemplateVersion', so a further kind of template needs
  // version records named the same way. The first 20 come at once, and the button at the end
  // fetches older ones.
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords<`${TemplateKind}Version`>(
    `${kind}Version`,
    {
      query: { definition_id: id },
      sort: '-version',
      limit: 20,
    },
  )
  // The dialog is open for as long as it is mounted, so the one change it can report is closing,
  // and onClose serves for that directly. While a read is running the error is held back, so that
  // a retry does not show the failure before it.
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('Version history')}</DialogTitle>
          <DialogDescription>
            <bdi>{name}</bdi>
          </DialogDescription>
        </DialogHeader>
        {!records.length && <UnreadRecords error={isLoading ? null : error} reload={reload} />}
        {records.map(({ id: each, version, purpose, locale, body, created_date, ...others }) => (
          <section key={each} className="grid gap-xs">
            <h3>{t('Version {0}', version)}</h3>
            <p className="type-caption text-muted">
              {purposeLabel(purpose)} · <bdi dir="ltr">{locale}</bdi> · <CrmTime value={created_date} />
            </p>
            {'subject' in others && (
              <p dir={templateDirection(others.subject) ?? 'auto'}>
                <b>{others.subject}</b>
              </p>
            )}
            <p dir={templateDirection(body) ?? 'auto'} className="whitespace-pre-line">
              {body}
            </p>
          </section>
        ))}
        {hasMore && (
          <Button size="sm" variant="ghost" busy={isLoading} onClick={loadMore}>
            {t('Older versions')}
          </Button>
        )}
      </DialogContent>
    </Dialog>
  )
}
