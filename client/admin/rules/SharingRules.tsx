/*
 * Draws the sharing switches of a workspace as rows of checkboxes and holds no state of its own.
 * What is ticked comes from value, and each click goes back through onChange as a change of one
 * switch, so the parent has to merge it and pass the new value down before the box shows it. The
 * two finer rules about access requests are drawn only while requests are allowed at all.
 */
import { useText } from '#client/admin/rules/copy.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { SettingsCheckboxRow } from '#client/ui/settings/SettingsCheckboxRow.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import type { SharingSwitch, SharingSwitches } from '#common/admin/sharingSwitches.ts'

/**
 * The value carries every switch, while a change carries only the one that was clicked. A parent
 * that put the change in place of the value would lose the other switches.
 */
interface SharingRulesProps {
  value: SharingSwitches
  onChange: (change: Partial<SharingSwitches>) => void
}

export function SharingRules({ value, onChange }: SharingRulesProps) {
  const t = useText()
  // Makes the two props that tie a checkbox to its switch, ready to be spread into a row. For
  // row('block_public_sharing'), ticking the box calls onChange({ block_public_sharing: true }).
  // The name is typed as SharingSwitch, so a misspelt switch fails type checking instead of
  // reading undefined.
  const row = (name: SharingSwitch) => ({
    checked: value[name],
    onChange: (isOn: boolean) => onChange({ [name]: isOn }),
  })
  // Turning request_access off sends only that switch. The two rows beneath it disappear, but
  // nothing here resets their values, so they come back as they were when requests are allowed
  // again.
  return (
    <SettingsPanel
      icon={RiridaShare}
      title={t('Sharing')}
      description={t('Who may ask for access, and what may leave the workspace.')}
      bodyClassName="grid gap-lg"
    >
      <SettingsCheckboxRow
        {...row('request_access')}
        label={t('Request Access')}
        hint={t('Allow members/guests to request item access. Owners can approve/deny.')}
      />
      {value.request_access && (
        <div className="ms-xl grid gap-sm">
          <SettingsCheckboxRow
            {...row('request_access_outside_workspace')}
            label={t('Allow members/guests outside workspace to request access.')}
          />
          <SettingsCheckboxRow
            {...row('request_edit_access_view_only')}
            label={t('Allow members to request edit access from view-only.')}
          />
        </div>
      )}
      <SettingsCheckboxRow
        {...row('make_new_spaces_private')}
        label={t('Make new Spaces private')}
        hint={t('Default all newly created spaces to private.')}
      />
      <SettingsCheckboxRow
        {...row('admins_manage_private_spaces')}
        label={t('Allow admins to manage private Spaces')}
        hint={t('Admins can add/remove people and transfer ownership.')}
      />
      <SettingsCheckboxRow
        {...row('admins_manage_private_custom_fields')}
        label={t('Allow admins to manage private Custom Fields')}
        hint={t('Admins can see/edit all private custom fields.')}
      />
      <SettingsCheckboxRow
        {...row('private_attachment_links')}
        label={t('Private Attachment Links')}
        hint={t('Require authenticated session for attachment links.')}
      />
      <SettingsCheckboxRow
        {...row('account_authenticated_forms')}
        label={t('Account Authenticated Forms')}
        hint={t('Require authenticated users for forms access.')}
      />
      <SettingsCheckboxRow
        {...row('block_public_sharing')}
        label={t('Block public sharing')}
        hint={t('Prevent future public sharing links.')}
      />
    </SettingsPanel>
  )
}
