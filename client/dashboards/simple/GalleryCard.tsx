import { SimpleWidgetCard } from '#client/dashboards/board/SimpleWidgetCard.tsx'
import { useWidgetHeads } from '#client/dashboards/board/widgetKinds.ts'
import { useText } from '#client/dashboards/simple/copy.ts'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useDrawnNear } from '#client/ui/viewport/useDrawnNear.ts'
import type { SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'

interface GalleryCardProps {
  widget: SimpleWidgetItem
  /** The page has it already. */
  isThere: boolean
  isPicked: boolean
  onPick: () => void
}

/** Once drawn, it stays. */
const always = () => true

/** A widget that can be added, as it would look. */
export function GalleryCard({ widget, isThere, isPicked, onPick }: GalleryCardProps) {
  const t = useText()
  const { title } = useWidgetHeads()(widget)
  const { part, isNear } = useDrawnNear<HTMLDivElement>(always)
  return (
    <div
      ref={part}
      role="presentation"
      className="widget-gallery-card"
      data-picked={isPicked}
      onClick={() => isThere || onPick()}
    >
      {isNear ? (
        <SimpleWidgetCard
          widget={widget}
          tools={
            <RiridaIconButton
              label={isThere ? t('Already there · {0}', title) : t('Add · {0}', title)}
              aria-pressed={isPicked}
              disabled={isThere}
              className="ms-auto"
            >
              {isThere || isPicked ? <RiridaCheck size={16} /> : <RiridaPlus size={16} />}
            </RiridaIconButton>
          }
        />
      ) : (
        title
      )}
    </div>
  )
}
