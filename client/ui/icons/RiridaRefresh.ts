/*
 * Supplies the refresh icon, taking its shape from lucide's RefreshCw.
 */
import { RefreshCw } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaRefresh = drawPlainIcon('refresh', RefreshCw)
