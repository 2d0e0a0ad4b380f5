import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaMonitorSettings = drawBadgedIcon('monitorSettings', 'monitor', 'cog')
