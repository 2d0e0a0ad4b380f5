/*
 * Puts all rules of a workspace on one page around a single form. The hook loads the stored
 * records and builds the form; every panel reads from form.value and reports partial changes to
 * form.edit, and SaveChanges gets the same form. Because the panels share it, edits made in
 * several of them are saved together. SectionState stands around everything and receives the
 * loading and error state.
 */
import { ChatRules } from '#client/admin/rules/ChatRules.tsx'
import { useText } from '#client/admin/rules/copy.ts'
import { SharingRules } from '#client/admin/rules/SharingRules.tsx'
import { SignInRules } from '#client/admin/rules/SignInRules.tsx'
import { useWorkspaceRules } from '#client/admin/rules/useWorkspaceRules.ts'
import { SaveChanges } from '#client/admin/SaveChanges.tsx'
import { WorkScheduleEditor } from '#client/calendar/shared/WorkScheduleEditor.tsx'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { SectionState } from '#client/ui/settings/SectionState.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import type { CalendarChoice } from '#common/calendar/records.ts'

/** What the owner has decided for all who are in the workspace. */
export default function WorkspaceRules() {
  const t = useText()
  // What is left in state is isLoading, error and onRetry, and it is spread into SectionState
  // below. A field added to the hook's result would end up there too unless it is taken out here.
  const { form, isRetentionNew, ...state } = useWorkspaceRules()
  // The form value holds the fields of all panels at once, and each panel's type picks out the
  // part it works on, so no field name may mean two things. The calendar select hands back a plain
  // string, hence the cast to CalendarChoice. The compiler does not compare the item values with
  // that type, so they have to be kept in step with it by hand. 'language' is also what the hook
  // fills in when no calendar is stored.
  return (
    <SectionState label={t('Workspace rules')} {...state}>
      <SharingRules value={form.value} onChange={form.edit} />
      <SignInRules value={form.value} onChange={form.edit} />
      <ChatRules value={form.value} onChange={form.edit} isNew={isRetentionNew} />
      <SettingsPanel
        id="workspace-calendar-schedule"
        icon={RiridaPlainCalendar}
        title={t('Work schedule')}
        description={t('The days and hours at which the workspace works.')}
      >
        <WorkScheduleEditor value={form.value} onChange={form.edit} disabled={form.isSaving} />
        <FormField label={t('Dates are shown in')} className="mt-lg">
          <Select
            value={form.value.default_calendar}
            onValueChange={calendar => form.edit({ default_calendar: calendar as CalendarChoice })}
          >
            <SelectTrigger>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              <SelectItem value="language">{t('The calendar of each person’s language')}</SelectItem>
              <SelectItem value="gregorian">{t('The Gregorian calendar')}</SelectItem>
              <SelectItem value="jalali">{t('The Persian calendar')}</SelectItem>
            </SelectContent>
          </Select>
        </FormField>
      </SettingsPanel>
      <SaveChanges form={form} />
    </SectionState>
  )
}
