/*
 * Compares the member directory with the people of the CRM and shows a notice when the first holds
 * a colleague and the second holds none. Who may manage roles gets a button that leads there;
 * others read whom to turn to.
 */
import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/crm/records/shared/copy.ts'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

/** Says so where none of the colleagues may use the CRM yet, and leads to where they are let in. */
export function NoColleagues() {
  const t = useText()
  const me = useAuth().user?.email
  const { canManageRoles } = useWorkspaceAccess()
  const { members } = useMemberDirectory()
  const { people, isLoading, error } = useCrmPeople()
  // Put to both lists, so that the person's own access, or that of an intern, does not pass for a
  // colleague's.
  const isColleague = ({ email, is_intern, is_interaction_member }: (typeof members)[number]) =>
    email !== me && !is_intern && !is_interaction_member
  // While people are loading or after an error, an empty list proves nothing, so no notice
  // appears. Somebody without colleagues in the directory sees none either.
  if (isLoading || error || !members.some(isColleague) || people.some(isColleague)) return null
  return (
    <Notice
      action={
        canManageRoles && (
          <Button asChild size="sm" variant="secondary">
            <Link to={createPageUrl('Roles')}>{t('Open roles')}</Link>
          </Button>
        )
      }
    >
      {canManageRoles
        ? t('Your colleagues have no access to the CRM yet. Their role allows it.')
        : t('Your colleagues have no access to the CRM yet. Whoever manages roles gives it to them.')}
    </Notice>
  )
}
