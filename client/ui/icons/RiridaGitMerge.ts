import { GitMerge } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaGitMerge = drawPlainIcon('gitMerge', GitMerge)
