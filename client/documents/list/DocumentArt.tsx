import { useState } from 'react'
import { resolveApiUrl } from '#client/core/http/resolveApiUrl.ts'
import { DocumentItemIcon } from '#client/documents/shared/DocumentItemIcon.tsx'
import type { DocumentNode } from '#common/documents/documentNode.ts'

interface DocumentArtProps {
  item: DocumentNode
  /** Of its drawing. */
  size?: number
  /** Fills the room that it has, instead of being as small as a drawing. */
  isLarge?: boolean
}

/** A picture as it looks, and for all else a sign of what it is. */
export function DocumentArt({ item, size, isLarge }: DocumentArtProps) {
  const [failed, setFailed] = useState('')
  const { picture } = item
  if (!picture || failed === picture || !item.available) return <DocumentItemIcon item={item} size={size} />
  return (
    <img
      src={resolveApiUrl(`${picture}&preview=${isLarge ? 'large' : '1'}`)}
      alt=""
      loading="lazy"
      draggable={false}
      className="document-picture"
      onError={() => setFailed(picture)}
    />
  )
}
