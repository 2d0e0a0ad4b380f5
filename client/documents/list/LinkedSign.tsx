import { useText } from '#client/documents/shared/copy.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import type { DocumentNode } from '#common/documents/documentNode.ts'

/** Beside the name of a folder: what somebody puts there is open to outsiders. */
export function LinkedSign({ item, size = 14 }: { item?: DocumentNode; size?: number }) {
  const t = useText()
  if (!item?.isLinked || item.kind === 'FILE') return
  return <RiridaLink size={size} aria-label={t('Open to outsiders by a public link')} className="document-linked" />
}
