import { Check } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCheck = drawPlainIcon('check', Check)
