import '#client/dashboards/saved/saved.css'

interface WidgetTotalProps {
  title: string
  /** As people read it. */
  text: string
  onOpen: () => void
}

/** All that a widget counts, as one large number. */
export const WidgetTotal = ({ title, text, onOpen }: WidgetTotalProps) => (
  <button type="button" className="saved-widget-total" onClick={onOpen} aria-label={`${title}: ${text}`}>
    <bdi dir="ltr">{text}</bdi>
  </button>
)
