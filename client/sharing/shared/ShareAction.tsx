import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText } from '#client/sharing/copy.ts'
import { openSharing } from '#client/sharing/shared/openSharing.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { PlaceAction } from '#client/ui/sidebar/PlaceMenu.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { SharedKind } from '#common/sharing/functions.ts'

/** Stands in the menu of a space, a folder or a list. Visitors from a partner's workspace share nothing there. */
export function ShareAction<K extends SharedKind>({ kind, item }: { kind: K; item: RecordOf<K> }) {
  const t = useText()
  const { membership } = useWorkspaceAccess()
  if (!membership) return null
  return <PlaceAction icon={RiridaShare} label={t('Share')} onSelect={() => openSharing(kind, item)} />
}
