import { ExternalLink } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaExternal = drawPlainIcon('external', ExternalLink)
