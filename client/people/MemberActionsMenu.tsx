import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/people/copy.ts'
import type { MemberActions } from '#client/people/useMemberActions.tsx'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { isErased } from '#common/access/principals.ts'
import type { PeopleRow } from '#common/people/peopleRows.ts'
import { localizedRoleName } from '#common/roles/roleNames.ts'

/** What can be done about a member, or somebody who was invited. The owner stays what they are. */
export function MemberActionsMenu({ row, actions }: { row: PeopleRow; actions: MemberActions }) {
  const t = useText()
  const { language } = useLanguage()
  const isMember = row.normalizedStatus !== 'DEACTIVATED' || !!row.isDisabled
  const canManage = !row.is_owner && (!isMember || actions.canManage(row))
  const { isOwner, ownEmail, roles, isTransferring } = actions
  const { inviteId } = row
  if (isErased(row.email)) return null
  if (row.isPendingInvite)
    return actions.canInvite ? (
      <span className="inline-flex">
        <RiridaIconButton label={t('Invite again')} onClick={() => actions.invite(row)}>
          <RiridaMail size={16} />
        </RiridaIconButton>
        <RiridaIconButton label={t('Withdraw')} onClick={() => void actions.withdraw(inviteId!)}>
          <RiridaClose size={16} />
        </RiridaIconButton>
      </span>
    ) : null
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('Actions for {0}', row.name)}>
          <RiridaMore size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {isOwner && !row.is_owner && (
          <DropdownMenuSub>
            <DropdownMenuSubTrigger>{t('Change role')}</DropdownMenuSubTrigger>
            <DropdownMenuSubContent>
              <DropdownMenuRadioGroup value={row.role?.id} onValueChange={role => void actions.changeRole(row, role)}>
                {roles.map(({ id, name }) => (
                  <DropdownMenuRadioItem key={id} value={id}>
                    {localizedRoleName(name, language)}
                  </DropdownMenuRadioItem>
                ))}
              </DropdownMenuRadioGroup>
            </DropdownMenuSubContent>
          </DropdownMenuSub>
        )}
        {isOwner && isMember && !row.is_owner && row.role && row.access_mode !== 'EMAIL_ONLY' && (
          <DropdownMenuItem onSelect={() => actions.openPermissions(row)}>{t('Further permissions')}</DropdownMenuItem>
        )}
        {isMember && !row.is_owner && actions.canLimit(row) && (
          <DropdownMenuItem onSelect={() => void actions.toggleMembershipAccess(row)}>
            {row.access_mode === 'EMAIL_ONLY' ? t('Allow more than email') : t('Allow only email')}
          </DropdownMenuItem>
        )}
        {row.normalizedStatus === 'ACTIVE' && row.email !== ownEmail && (
          <DropdownMenuItem onSelect={() => void actions.writeTo(row)}>{t('Send a message')}</DropdownMenuItem>
        )}
        {actions.remote && row.normalizedStatus === 'ACTIVE' && row.email !== ownEmail && (
          <DropdownMenuItem disabled={actions.remote.busy} onSelect={() => void actions.remote?.request(row)}>
            {actions.remote.label}
          </DropdownMenuItem>
        )}
        <DropdownMenuItem onSelect={() => void actions.copyEmail(row)}>{t('Copy email address')}</DropdownMenuItem>
        {row.normalizedStatus === 'INVITED' && (
          <DropdownMenuItem onSelect={() => void actions.sendLoginLink(row)}>
            {t('Mail the login link')}
          </DropdownMenuItem>
        )}
        {isMember && canManage && row.isMadeHere && (
          <DropdownMenuItem onSelect={() => actions.openPassword(row)}>{t('Reset password')}</DropdownMenuItem>
        )}
        {row.normalizedStatus === 'ACTIVE' && (
          <DropdownMenuItem onSelect={() => void actions.approveVaultRecovery(row)}>
            {t('Approve vault recovery')}
          </DropdownMenuItem>
        )}
        {isOwner && !row.is_owner && row.normalizedStatus === 'ACTIVE' && (
          <DropdownMenuItem disabled={isTransferring} onSelect={() => void actions.transfer(row)}>
            {t('Make owner')}
          </DropdownMenuItem>
        )}
        {actions.canInvite && inviteId && (
          <DropdownMenuItem onSelect={() => void actions.withdraw(inviteId)}>
            {t('Withdraw invitation')}
          </DropdownMenuItem>
        )}
        {canManage && <DropdownMenuSeparator />}
        {canManage &&
          (isMember ? (
            <DropdownMenuItem tone="danger" onSelect={() => void actions.remove(row)}>
              {t('Remove from workspace')}
            </DropdownMenuItem>
          ) : (
            <DropdownMenuItem onSelect={() => actions.invite(row)}>{t('Invite again')}</DropdownMenuItem>
          ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
