import { GraduationCap } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaGraduation = drawPlainIcon('graduation', GraduationCap)
