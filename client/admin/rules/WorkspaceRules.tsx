import { SettingsPanel } from '#client/account/shared/SettingsPanel.tsx'
import { useText } from '#client/admin/rules/copy.ts'
import { SharingRules } from '#client/admin/rules/SharingRules.tsx'
import { SignInRules } from '#client/admin/rules/SignInRules.tsx'
import { useWorkspaceRules } from '#client/admin/rules/useWorkspaceRules.ts'
import { SaveChanges } from '#client/admin/shared/SaveChanges.tsx'
import { SectionState } from '#client/admin/shared/SectionState.tsx'
import { WorkScheduleEditor } from '#client/calendar/shared/WorkScheduleEditor.tsx'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'

/** What the owner has decided for all who are in the workspace. */
export default function WorkspaceRules() {
  const t = useText()
  const { form, ...state } = useWorkspaceRules()
  return (
    <SectionState label={t('Workspace rules')} {...state}>
      <SharingRules value={form.value} onChange={form.edit} />
      <SignInRules value={form.value} onChange={form.edit} />
      <SettingsPanel
        id="workspace-calendar-schedule"
        icon={RiridaPlainCalendar}
        title={t('Work schedule')}
        description={t('The days and hours at which the workspace works.')}
      >
        <WorkScheduleEditor value={form.value} onChange={form.edit} disabled={form.isSaving} />
      </SettingsPanel>
      <SaveChanges form={form} />
    </SectionState>
  )
}
