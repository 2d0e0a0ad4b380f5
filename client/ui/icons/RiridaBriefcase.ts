import { BriefcaseBusiness } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBriefcase = drawPlainIcon('briefcase', BriefcaseBusiness)
