import { useText } from '#client/attendance/copy.ts'
import { HrAssignment } from '#client/attendance/settings/HrAssignment.tsx'
import { useAttendanceSettingsForm } from '#client/attendance/settings/useAttendanceSettingsForm.ts'
import { WorkScheduleEditor } from '#client/calendar/shared/WorkScheduleEditor.tsx'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { RiridaRadio } from '#client/ui/icons/RiridaRadio.ts'
import { RiridaSecurity } from '#client/ui/icons/RiridaSecurity.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { SectionState } from '#client/ui/settings/SectionState.tsx'
import { SettingsCheckboxRow } from '#client/ui/settings/SettingsCheckboxRow.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { SettingsSaveBar } from '#client/ui/settings/SettingsSaveBar.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'
import { PAGE_SIZES } from '#common/people/pageSizes.ts'

/** How attendance works in the workspace. */
export default function AttendanceSettings() {
  const t = useText()
  const { language } = useLanguage()
  const { isOwner } = useWorkspaceAccess()
  const { form, isUnscheduled, ...state } = useAttendanceSettingsForm()
  const { value, edit } = form
  const channels = [
    ['notification', t('In the app')],
    ['email', t('Email')],
    ['sms', t('SMS')],
  ] as const
  return (
    <SectionState label={t('Attendance settings')} {...state}>
      <SettingsPanel
        icon={RiridaSecurity}
        title={t('OK check-in')}
        description={t('With one press, people tell the others that they are well.')}
        control={
          <Switch
            aria-label={t('OK check-in')}
            checked={value.enableOkCheckin}
            onCheckedChange={enableOkCheckin => edit({ enableOkCheckin })}
          />
        }
        bodyClassName="grid gap-lg md:grid-cols-2"
      >
        <FormField label={t('Counts for so many minutes')}>
          <WholeNumberInput
            isField
            max={10_000}
            disabled={!value.enableOkCheckin}
            value={value.okResetMinutes}
            onChange={okResetMinutes => edit({ okResetMinutes })}
          />
        </FormField>
        <FormField label={t('People on a page')}>
          <Select
            value={String(value.listPageSize)}
            onValueChange={size => edit({ listPageSize: Number(size) as typeof value.listPageSize })}
          >
            <SelectTrigger>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {PAGE_SIZES.map(size => (
                <SelectItem key={size} value={String(size)}>
                  {formatNumber(size, language)}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </FormField>
      </SettingsPanel>
      <SettingsPanel
        icon={RiridaRadio}
        title={t('Online check')}
        description={t('Tells people once when they are gone while they should be working. Nobody is asked on leave.')}
        control={
          <Switch
            aria-label={t('Online check')}
            checked={value.enabled}
            onCheckedChange={enabled => edit({ enabled })}
          />
        }
        bodyClassName="grid gap-lg"
      >
        {isUnscheduled && value.enabled && (
          <Notice>{t('It goes by the work schedule below, which is saved with it.')}</Notice>
        )}
        <FormField label={t('After so many minutes')} className="md:max-w-[50%]">
          <WholeNumberInput
            isField
            max={10_000}
            disabled={!value.enabled}
            value={value.offlineMinutes || null}
            onChange={minutes => edit({ offlineMinutes: minutes ?? 0 })}
          />
        </FormField>
        <fieldset disabled={!value.enabled} className="flex flex-wrap gap-lg">
          <legend className="rd-label">{t('How they hear of it')}</legend>
          {channels.map(([channel, label]) => (
            <SettingsCheckboxRow
              key={channel}
              label={label}
              checked={value.channels[channel]}
              onChange={isOn => edit({ channels: { ...value.channels, [channel]: isOn } })}
            />
          ))}
        </fieldset>
        <FormField label={t('Message')} hint={t('{name} and {minutes} are filled in.')}>
          <Textarea
            rows={3}
            maxLength={1000}
            disabled={!value.enabled}
            // It begins with a word that is to be filled in, whatever its language.
            dir={/\p{Script=Arabic}/u.test(value.message) ? 'rtl' : 'ltr'}
            value={value.message}
            onChange={event => edit({ message: event.target.value })}
          />
        </FormField>
      </SettingsPanel>
      <SettingsPanel
        icon={RiridaPlainCalendar}
        title={t('Work schedule')}
        description={t('The days and hours at which the workspace works.')}
      >
        <WorkScheduleEditor value={value} onChange={edit} disabled={form.isSaving} />
      </SettingsPanel>
      {isOwner && <HrAssignment />}
      {form.isChanged && (
        <SettingsSaveBar
          label={t('Save changes')}
          save={form.save}
          undo={() => form.undo()}
          isSaving={form.isSaving}
          failure={
            form.failure ? { title: t('Could not update settings'), text: localizeUiError(form.failure) } : undefined
          }
        />
      )}
    </SectionState>
  )
}
