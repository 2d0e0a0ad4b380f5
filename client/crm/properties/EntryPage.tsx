import { Link } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useText } from '#client/crm/properties/copy.ts'
import { changeEntry } from '#client/crm/properties/data.ts'
import { PropertyValues } from '#client/crm/properties/shared/PropertyValues.tsx'
import { MissingPaper, WaitingPaper } from '#client/crm/records/shared/CrmPaper.tsx'
import { TextInPlace } from '#client/ui/editors/TextInPlace.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import type { Patch } from '#common/core/records.ts'

/** One entry of a custom object, such as a machine, with all that is known of it. */
export default function EntryPage({ id }: { id: string }) {
  const t = useText()
  const { language } = useLanguage()
  const { record: entry, isLoading, error, reload } = useRecord('CrmEntry', id)
  const { record: object } = useRecord('CrmObject', entry?.object_id)
  if (!entry)
    return isLoading ? <WaitingPaper /> : <MissingPaper kind="CrmEntry" id={id} error={error} reload={reload} />
  const { archived_at, name } = entry
  const change = (patch: Patch<'CrmEntry'>) =>
    attempt(() => changeEntry(id, patch), { failed: t('“{0}” was not changed', name) })
  return (
    <AppPage>
      <CrmPageHeader
        eyebrow={
          object && (
            <Link to={createPageUrl('CRM', { section: 'custom-properties', object: object.id })}>
              <bdi>{(language === 'fa' && object.labelFa) || object.name}</bdi>
            </Link>
          )
        }
        title={
          <TextInPlace
            label={t('Name')}
            value={name}
            readOnly={!!archived_at}
            onSave={next => change({ name: next })}
          />
        }
        meta={archived_at && <Badge variant="secondary">{t('Archived')}</Badge>}
        actions={
          <Button
            variant="outline"
            onClick={() => void change({ archived_at: archived_at ? null : new Date().toISOString() })}
          >
            {archived_at ? t('Restore') : t('Archive')}
          </Button>
        }
      />
      <PropertyValues target_kind="CrmEntry" target_id={id} />
    </AppPage>
  )
}
