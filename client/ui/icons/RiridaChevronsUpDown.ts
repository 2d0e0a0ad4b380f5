import { ChevronsUpDown } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaChevronsUpDown = drawPlainIcon('chevronsUpDown', ChevronsUpDown)
