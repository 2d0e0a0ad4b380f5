import { GitCompareArrows } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaGitCompare = drawPlainIcon('gitCompare', GitCompareArrows)
