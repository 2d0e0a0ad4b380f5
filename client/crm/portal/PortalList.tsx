/*
 * Draws one row for each portal it is given, with the workspace's mark, its name and a link that
 * opens it. The list asks for nothing itself; its caller supplies the portals.
 */
import { Link } from 'react-router'
import { useText } from '#client/crm/portal/copy.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import type { OwnPortal } from '#common/crm/portal/functions.ts'

/**
 * The id is encoded so that it stays a single path segment: 'a/b' becomes /CustomerPortal/a%2Fb.
 */
export const pathOfPortal = ({ id }: OwnPortal) => `/CustomerPortal/${encodeURIComponent(id)}`

/** The way to the pages on which somebody is a customer. */
export function PortalList({ portals }: { portals: OwnPortal[] }) {
  const t = useText()
  return (
    <ul className="mx-auto grid w-full max-w-[560px] gap-md p-lg">
      {portals.map(portal => (
        <li key={portal.id} className="flex items-center gap-md">
          <WorkspaceMark workspace={portal} />
          <span className="min-w-0 flex-1" dir="auto">
            {t('Your page at {0}', portal.name)}
          </span>
          <Button asChild>
            <Link to={pathOfPortal(portal)} aria-label={t('Open your page at {0}', portal.name)}>
              {t('Open')}
            </Link>
          </Button>
        </li>
      ))}
    </ul>
  )
}
