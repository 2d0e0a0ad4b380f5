import { CodeXml } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCode = drawPlainIcon('code', CodeXml)
