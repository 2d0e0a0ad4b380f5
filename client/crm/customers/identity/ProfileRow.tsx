/*
 * Draws one profile of a customer with a menu for the actions that concern this profile alone.
 * Editing and transferring open dialogs of their own, whereas archiving and restoring are sent
 * straight from the menu. The state of that write is shown below the row, outside the menu, so it
 * stays visible after the menu closes.
 */
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/customers/copy.ts'
import { archiveCustomer } from '#client/crm/customers/data.ts'
import { openOwnershipTransfer } from '#client/crm/customers/identity/openProfileDialogs.ts'
import { openCustomerEditor } from '#client/crm/customers/shared/openCustomerEditor.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import type { RecordOf } from '#common/core/records.ts'
import { nameOfCustomer } from '#common/crm/customers/records.ts'

interface ProfileRowProps {
  profile: RecordOf<'CrmCustomer'>
  /**
   * When false, the whole menu is left out; the name, contact and owner remain.
   */
  canEdit: boolean
}

/** One of several profiles of a customer, with what people do with this one alone. */
export function ProfileRow({ profile, canEdit }: ProfileRowProps) {
  const t = useText()
  const personOf = usePersonOf()
  // With no contact points the first value is undefined and its element stays empty, but it still
  // fills the free width and keeps the avatar at the end of the row.
  const { id, record_revision: revision, archived_at, owner_email, contact_points = [] } = profile
  // The name is also part of the menu button's label, so a screen reader can tell the buttons of
  // several rows apart.
  const name = nameOfCustomer(profile, useLanguage().language)
  // The key contains the profile's id, so each row follows its own write. Archiving and restoring
  // share one key, because the menu offers just one of them at a time.
  const archiving = useGovernanceWrite('CRM_CUSTOMER', `archive ${id}`)
  // The request asks for the opposite of the present state: without an archived_at it sends true,
  // with one it sends false, together with the revision that this row was drawn from. An archived
  // profile offers only the restore item, so it has to be restored before it can be edited or
  // transferred here. While the write is locked, that item is disabled and the other two are not.
  return (
    <li>
      <div className="flex min-h-row items-center gap-md">
        <bdi className="truncate">{name}</bdi>
        {archived_at && <Badge variant="secondary">{t('Archived')}</Badge>}
        <bdi className="min-w-0 flex-1 truncate text-muted">{contact_points[0]?.value}</bdi>
        <PersonAvatar profile={personOf(owner_email)} size={22} />
        {canEdit && (
          <DropdownMenu>
            <DropdownMenuTrigger asChild>
              <RiridaIconButton label={`${t('More')}: ${name}`}>
                <RiridaMore size={16} />
              </RiridaIconButton>
            </DropdownMenuTrigger>
            <DropdownMenuContent>
              {!archived_at && (
                <>
                  <DropdownMenuItem onSelect={() => openCustomerEditor({ customer_id: id })}>
                    {t('Edit profile')}
                  </DropdownMenuItem>
                  <DropdownMenuItem onSelect={() => openOwnershipTransfer({ customer: profile })}>
                    {t('Transfer identity ownership')}
                  </DropdownMenuItem>
                </>
              )}
              <DropdownMenuItem
                disabled={archiving.isLocked}
                onSelect={() =>
                  void archiving.run(archiveCustomer, { customer_id: id, revision, archived: !archived_at }, name)
                }
              >
                {archived_at ? t('Restore profile') : t('Archive profile')}
              </DropdownMenuItem>
            </DropdownMenuContent>
          </DropdownMenu>
        )}
      </div>
      <GovernanceStatus write={archiving} />
    </li>
  )
}
