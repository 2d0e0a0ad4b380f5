import { GitBranch } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaGitBranch = drawPlainIcon('gitBranch', GitBranch)
