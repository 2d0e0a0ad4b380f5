import { LayoutGrid } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaApps = drawPlainIcon('apps', LayoutGrid)
