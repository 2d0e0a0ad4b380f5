import { useText } from '#client/console/copy.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { RiridaArrowUpRight } from '#client/ui/icons/RiridaArrowUpRight.ts'
import { WidgetRow } from '#client/ui/widgets/WidgetRow.tsx'

/** The way to the console. */
export default function PlatformAdminWidget() {
  const t = useText()
  return (
    <WidgetRow
      to={createPageUrl('PlatformAdmin')}
      title={t('Open')}
      detail={<RiridaArrowUpRight size={14} className="rtl:-scale-x-100" />}
    />
  )
}
