import { useLocation } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/people/copy.ts'
import type { MemberActions } from '#client/people/useMemberActions.tsx'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { bringIntoSight } from '#client/ui/viewport/bringIntoSight.ts'
import type { RecordOf } from '#common/core/records.ts'
import { roleTextOf } from '#common/people/roleBadge.ts'
import { localizedRoleName } from '#common/roles/roleNames.ts'

interface InviteLinksProps {
  links: readonly RecordOf<'WorkspaceInvite'>[]
  roles: readonly RecordOf<'Role'>[]
  actions: MemberActions
}

const PLACE = '#invitation-links'
export const inviteLinksAddress = () => createPageUrl('Members') + PLACE

/** The links that let anybody in who holds one, so that somebody can end them. */
export function InviteLinks({ links, roles, actions }: InviteLinksProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { hash, key } = useLocation()
  const isMeant = hash === PLACE
  if (!links.length) return null
  return (
    // With another key it comes into sight again, for whoever is led here once more.
    <section key={isMeant ? key : undefined} ref={isMeant ? bringIntoSight : undefined}>
      <SectionHeader title={t('Invitation links')} description={t('Whoever has one can join.')} />
      <ul>
        {links.map(({ id, role_id, access_mode, created_by, expires_at }) => (
          <li key={id} className="border-border flex items-center gap-md border-b py-sm last:border-0">
            <RiridaLink size={16} aria-hidden />
            <span className="flex min-w-0 flex-1 flex-col">
              <span className="font-medium">
                {localizedRoleName(
                  roleTextOf({ role: roles.find(role => role.id === role_id), access_mode }),
                  language,
                )}
              </span>
              <span className="text-muted">{t('From {0}, until {1}', created_by, formatDate(expires_at))}</span>
            </span>
            <Button size="sm" variant="outline" onClick={() => void actions.withdraw(id)}>
              {t('Withdraw')}
            </Button>
          </li>
        ))}
      </ul>
    </section>
  )
}
