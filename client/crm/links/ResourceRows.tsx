/*
 * Lists connected items in the order in which they come, each with an icon or status, a link,
 * faces and a date. The whole list is already here; asking for more only shows a longer part of it
 * and sends no request. The button that removes a connection goes through connect and does not
 * touch the list, so a row leaves when the parent passes a new one.
 */
import '#client/crm/links/links.css'
import { useState } from 'react'
import { Link } from 'react-router'
import { useTaskBackground } from '#client/core/tasks/useTaskBackground.ts'
import { connect } from '#client/crm/links/connect.tsx'
import { useText } from '#client/crm/links/copy.ts'
import { linkedKinds } from '#client/crm/links/linkedKinds.ts'
import { WorkDate } from '#client/crm/links/shared/WorkDate.tsx'
import { WorkFaces } from '#client/crm/links/shared/WorkFaces.tsx'
import { searchResultPath } from '#client/shell/shared/searchResultPath.ts'
import { useFoundStatus } from '#client/tasks/shared/useFoundStatus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import type { LinkedKind } from '#common/crm/links/records.ts'
import type { SearchResult } from '#common/search/results.ts'

/** So many show at first, and as many more each time that somebody asks for them. */
const PART = 20

interface ResourceRowsProps {
  record_id: string
  canEdit: boolean
  resources: readonly SearchResult[]
}

/** Connected work, the newest connection first: what it is called, who takes part, and when. */
export function ResourceRows({ record_id, canEdit, resources }: ResourceRowsProps) {
  const t = useText()
  // Counts rows, not pages. Of 45 resources 20 show, then 40, then the limit is 60 and all 45 are
  // there; the button goes, as 45 is not more than 60. The limit stays when the list changes, so a
  // removal does not fold the list up again.
  const [shown, setShown] = useState(PART)
  // Goes along as navigation state with links to tasks only; links to other kinds carry none.
  const taskModalBackground = useTaskBackground()
  const statusOf = useFoundStatus()
  return (
    <>
      <ul className="connected-work">
        {resources.slice(0, shown).map(resource => {
          const { entity, entity_id, status } = resource
          // The cast checks nothing: an entity that is no key of linkedKinds would make this line
          // throw and take the list down with it.
          const [label, Icon] = linkedKinds[entity as LinkedKind]
          // An item without a title goes by the name of its kind, so that neither its link nor the
          // label of its remove button stays blank.
          const title = resource.title || t(label)
          return (
            <li key={entity_id}>
              {status ? (
                <StatusProgressCircle status={statusOf(resource)} size={16} aria-hidden />
              ) : (
                <Icon size={16} aria-hidden />
              )}
              <span className="sr-only">{t(label)}</span>
              <Link
                to={searchResultPath(resource)}
                state={entity === 'Task' ? { taskModalBackground } : undefined}
                dir="auto"
                className="truncate ltr:text-left rtl:text-right"
              >
                {title}
              </Link>
              <WorkFaces emails={entity === 'ChatChannel' ? [] : (resource.people ?? [])} />
              <WorkDate value={resource.due} />
              {canEdit && (
                <RiridaIconButton
                  label={`${t('Remove connection')}: ${title}`}
                  onClick={() => void connect({ record_id, resource, linked: false })}
                >
                  <CloseGlyph />
                </RiridaIconButton>
              )}
            </li>
          )
        })}
      </ul>
      {resources.length > shown && (
        <Button variant="ghost" size="sm" onClick={() => setShown(shown + PART)}>
          {t('Load more')}
        </Button>
      )}
    </>
  )
}
