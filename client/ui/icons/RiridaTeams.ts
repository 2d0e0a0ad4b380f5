import { UsersRound } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaTeams = drawPlainIcon('teams', UsersRound)
