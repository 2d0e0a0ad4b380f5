import { WaitingWidget } from '#client/dashboards/work/widgets/WaitingWidget.tsx'
import { UnreadHint } from '#client/ui/frame/UnreadHint.tsx'

/** Stands in a widget as long as nobody knows what it holds. */
export const UnreadWidget = ({ error, reload }: { error?: unknown; reload: () => void }) =>
  error ? <UnreadHint onRetry={reload} /> : <WaitingWidget />
