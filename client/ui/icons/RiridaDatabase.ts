import { Database } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaDatabase = drawPlainIcon('database', Database)
