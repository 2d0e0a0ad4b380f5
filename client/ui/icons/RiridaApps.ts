import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { rectNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'

export const RiridaApps = drawIcon('apps', [
  toneLayer('M4 4h6.5v6.5H4ZM4 13.5h6.5V20H4ZM13.5 13.5H20V20h-6.5Z'),
  rectNode(4, 4, 6.5, 6.5, 2),
  rectNode(4, 13.5, 6.5, 6.5, 2),
  rectNode(13.5, 13.5, 6.5, 6.5, 2),
  ['circle', { cx: 17, cy: 7.2, r: 2.4, fill: 'var(--ririda-icon-accent, currentColor)', stroke: 'none' }],
])
