/*
 * Changes one connection on the server and tells how it went. Removing offers an undo, which calls
 * the same function with linked set to true. Bringing back says nothing when it succeeds, so undo
 * does not lead to another undo.
 */
import { textIn } from '#client/crm/links/copy.ts'
import { linkResource } from '#client/crm/links/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import type { LinkedKind } from '#common/crm/links/records.ts'
import type { SearchResult } from '#common/search/results.ts'

interface Connecting {
  record_id: string
  resource: SearchResult
  linked: boolean
}

/** Takes a connection away, or brings it back. */
export function connect({ record_id, resource, linked }: Connecting): Promise<boolean> {
  // This runs from click handlers, outside rendering, where the useText hook may not be called.
  const t = textIn()
  const { entity, entity_id, title } = resource
  const link = { record_id, source_entity: entity as LinkedKind, source_id: entity_id }
  return attempt(() => linkResource({ ...link, linked }), {
    failed: t('“{0}” was not changed', title),
    done: linked
      ? undefined
      : {
          title: t('“{0}” is no longer connected', title),
          action: (
            <ToastAction onClick={() => void connect({ record_id, resource, linked: true })}>{t('Undo')}</ToastAction>
          ),
        },
  })
}
