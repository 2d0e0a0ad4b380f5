import { RegistrationAvailabilityNotice } from '#client/office/RegistrationAvailabilityNotice.tsx'
import { useText } from '#client/office/shared/registrationCopy.ts'
import { useRegistrationAvailability } from '#client/office/shared/useRegistrationAvailability.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import type { NumberedKind } from '#common/office/numberedKinds.ts'
import type { RegistrationSettings, SeriesChoice } from '#common/office/registration.ts'

interface RegistrationNumberSettingsProps {
  workspaceId: string | null | undefined
  value?: RegistrationSettings
  onChange: (value: RegistrationSettings) => void
  /** What the field belongs to. */
  kind?: NumberedKind
}

const none = 'none'

const label = ({ name, prefix }: SeriesChoice) => `${name} · ${prefix}`

/** From which series a field gets its official numbers, and when. */
export function RegistrationNumberSettings(props: RegistrationNumberSettingsProps) {
  const { workspaceId, value = {}, onChange, kind } = props
  const t = useText()
  const availability = useRegistrationAvailability(workspaceId, true, kind)
  const { ready } = availability
  const settings = { mode: 'fixed', trigger: 'create', required: true, ...value } satisfies RegistrationSettings
  const { mode, trigger, series_id, series_ids = [], choices = [] } = settings
  // One that is closed by now, or to this person, stands among the others as long as the field has it: else nobody could take it out.
  const closed = choices.filter(
    ({ id }) => series_ids.includes(id) && !availability.series.some(each => each.id === id),
  )
  const series = [...availability.series, ...closed]
  const change = (part: RegistrationSettings) => onChange({ ...settings, ...part })
  const allow = (series_id: string | null, series_ids: string[]) =>
    change({ series_id, series_ids, choices: series.filter(({ id }) => series_ids.includes(id)) })

  return (
    <fieldset disabled={!ready} className="field-form-wide flex flex-col gap-md">
      <legend className="sr-only">{t('Numbering series')}</legend>
      <RegistrationAvailabilityNotice
        availability={ready && closed.length ? { ...availability, code: 'SERIES_UNAVAILABLE' } : availability}
      />
      <FormField label={t('Completion')}>
        <Select disabled={!ready} value={mode} onValueChange={mode => change({ mode: mode as typeof settings.mode })}>
          <SelectTrigger>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value="fixed">{t('Fixed series')}</SelectItem>
            <SelectItem value="select">{t('Choose when completing')}</SelectItem>
            <SelectItem value="deferred">{t('Allow later completion')}</SelectItem>
          </SelectContent>
        </Select>
      </FormField>
      {mode === 'fixed' ? (
        <FormField label={t('Approved series')}>
          <Select
            disabled={!ready}
            value={series_id ?? none}
            onValueChange={id => (id === none ? allow(null, []) : allow(id, [id]))}
          >
            <SelectTrigger>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              <SelectItem value={none}>{t('Select a series')}</SelectItem>
              {series.map(each => (
                <SelectItem key={each.id} value={each.id}>
                  {label(each)}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </FormField>
      ) : (
        <fieldset className="flex flex-col gap-sm">
          <legend className="rd-label">{t('Approved series')}</legend>
          {series.map(each => (
            <Checkbox
              key={each.id}
              checked={series_ids.includes(each.id)}
              onCheckedChange={isAllowed =>
                allow(null, isAllowed ? [...series_ids, each.id] : series_ids.filter(id => id !== each.id))
              }
            >
              {label(each)}
            </Checkbox>
          ))}
        </fieldset>
      )}
      <FormField label={t('Issue number')}>
        <Select
          disabled={!ready}
          value={trigger}
          onValueChange={trigger => change({ trigger: trigger as typeof settings.trigger })}
        >
          <SelectTrigger>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value="create">{t('On successful submission / creation')}</SelectItem>
            <SelectItem value="finalize">{t('On formal registration / finalization')}</SelectItem>
          </SelectContent>
        </Select>
      </FormField>
      <p className="rd-hint m-0">
        {t(
          'The server generates and locks the official number. Only the head of Systems and Procedures creates numbering series.',
        )}
      </p>
    </fieldset>
  )
}
