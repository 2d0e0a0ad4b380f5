import { Languages } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaLanguages = drawPlainIcon('languages', Languages)
