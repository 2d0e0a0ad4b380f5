import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'

/** Nobody knows yet how high this will be. */
export const WaitingWidget = () => (
  <div data-unmeasured>
    <WaitingRows className="h-row" />
  </div>
)
