import { useRecord } from '#client/core/data/useRecord.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/followups/copy.ts'
import { saveEventConnection } from '#client/crm/followups/data.ts'
import { useEventWords } from '#client/crm/followups/useEventWords.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'
import { EXTERNAL_EVENT_TYPES, type ExternalEventType } from '#common/crm/followups/records.ts'
import { recordKindLabel } from '#common/crm/records/recordLabels.ts'
import { CRM_RECORD_KINDS, type CrmRecordKind } from '#common/crm/records/records.ts'

type Connection = RecordOf<'CrmEventConnection'>

interface ConnectionEditorProps {
  /** Missing for a new one. */
  connection?: Connection
  onSaved?: () => void
  onClose: () => void
}

/** The address and the key are never shown again. */
const connectionForm = (connection?: Connection) => ({
  name: connection?.name ?? '',
  url: '',
  signingKey: '',
  eventTypes: connection?.eventTypes ?? (['crm.record.created'] as ExternalEventType[]),
  recordKinds: connection?.recordKinds ?? ([...CRM_RECORD_KINDS] as CrmRecordKind[]),
  expiresAfterMinutes: connection?.expiresAfterMinutes ?? 60,
  active: connection?.active ?? false,
  confirmedRunAsMe: false,
  confirmedExport: false,
})

const LIFETIMES = [15, 60, 360, 1440, 4320, 10_080]

/** Says what a tool elsewhere is to hear, and where it is. */
export default function ConnectionEditor({ connection: opened, onSaved, onClose }: ConnectionEditorProps) {
  const t = useText()
  const { language } = useLanguage()
  const { events } = useEventWords()
  const { record: connection = opened } = useRecord('CrmEventConnection', opened?.id)
  const draft = useCrmDraft('CRM_EVENT_CONNECTION', connectionForm(connection), connection?.id)
  const { fields, replace } = draft
  const isWhole = !!fields.name.trim() && fields.eventTypes.length > 0 && fields.recordKinds.length > 0
  const hasSecrets = !!connection || (!!fields.url.trim() && !!fields.signingKey.trim())

  async function save() {
    const asked = { ...fields, connection_id: connection?.id, version: connection?.version }
    await draft.request.send(saveEventConnection, asked, fields.name)
    onSaved?.()
  }
  /** Keeps the order in which they are listed. */
  const toggle = <Item extends string>(all: readonly Item[], chosen: readonly Item[], item: Item) =>
    all.filter(each => (each === item ? !chosen.includes(item) : chosen.includes(each)))
  const lifetimes = [...new Set([...LIFETIMES, fields.expiresAfterMinutes])].sort((one, other) => one - other)
  const lifetime = (minutes: number) =>
    minutes >= 2880 && minutes % 1440 === 0
      ? t('{0} days', minutes / 1440)
      : minutes >= 120 && minutes % 60 === 0
        ? t('{0} hours', minutes / 60)
        : t('{0} minutes', minutes)

  return (
    <DraftDialog
      title={connection ? t('Edit connection') : t('New connection')}
      saveLabel={t('Publish connection')}
      canSave={isWhole && hasSecrets && fields.confirmedRunAsMe && fields.confirmedExport}
      className="md:w-[560px]"
      draft={draft}
      save={save}
      onClose={onClose}
      otherAction={draft.isChanged ? { label: t('Discard draft'), does: () => draft.discard() } : undefined}
    >
      {draft.overtaken.length > 0 && (
        <Notice>{t('Somebody else has changed this too. If you save, yours replaces it.')}</Notice>
      )}
      <FormField label={t('Name')}>
        <Input
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- a new one begins with its name
          autoFocus={!connection}
          dir="auto"
          maxLength={200}
          value={fields.name}
          onChange={event => replace({ name: event.target.value })}
        />
      </FormField>
      <FormField
        label={t('Destination address')}
        hint={connection ? t('Leave it empty to keep {0}.', connection.endpointHost) : undefined}
      >
        <Input
          dir="ltr"
          type="url"
          autoComplete="off"
          maxLength={2000}
          value={fields.url}
          onChange={event => replace({ url: event.target.value })}
        />
      </FormField>
      <FormField
        label={t('Signing key')}
        hint={
          connection
            ? t('Leave it empty to keep the present one.')
            : t('At least 16 characters. With it, your tool checks that an event comes from here.')
        }
      >
        <Input
          dir="ltr"
          type="password"
          autoComplete="new-password"
          maxLength={500}
          value={fields.signingKey}
          onChange={event => replace({ signingKey: event.target.value })}
        />
      </FormField>
      <div className="grid gap-lg md:grid-cols-2">
        <fieldset className="flex flex-col gap-sm">
          <legend className="rd-label">{t('Events')}</legend>
          {EXTERNAL_EVENT_TYPES.map(type => (
            <Checkbox
              key={type}
              checked={fields.eventTypes.includes(type)}
              onCheckedChange={() => replace({ eventTypes: toggle(EXTERNAL_EVENT_TYPES, fields.eventTypes, type) })}
            >
              {events[type]}
            </Checkbox>
          ))}
        </fieldset>
        <fieldset className="flex flex-col gap-sm">
          <legend className="rd-label">{t('Of these records')}</legend>
          {CRM_RECORD_KINDS.map(kind => (
            <Checkbox
              key={kind}
              checked={fields.recordKinds.includes(kind)}
              onCheckedChange={() => replace({ recordKinds: toggle(CRM_RECORD_KINDS, fields.recordKinds, kind) })}
            >
              {recordKindLabel(kind, language)}
            </Checkbox>
          ))}
        </fieldset>
      </div>
      <ChoiceField
        label={t('Send an event again for up to')}
        value={String(fields.expiresAfterMinutes)}
        onChange={minutes => replace({ expiresAfterMinutes: Number(minutes) })}
        options={lifetimes.map(minutes => [String(minutes), lifetime(minutes)])}
      />
      <div className="flex flex-col gap-sm">
        <Checkbox checked={fields.active} onCheckedChange={active => replace({ active })}>
          {t('Enabled')}
        </Checkbox>
        <Checkbox checked={fields.confirmedRunAsMe} onCheckedChange={confirmedRunAsMe => replace({ confirmedRunAsMe })}>
          {t('It runs as me, and sends only what I may read and export.')}
        </Checkbox>
        <Checkbox checked={fields.confirmedExport} onCheckedChange={confirmedExport => replace({ confirmedExport })}>
          {t('It sends CRM data out of this workspace to that address.')}
        </Checkbox>
      </div>
    </DraftDialog>
  )
}
