import { Palette } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBranding = drawPlainIcon('branding', Palette)
