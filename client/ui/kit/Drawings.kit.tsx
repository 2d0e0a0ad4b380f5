import {
  AllDoneDrawing,
  EmptyBinDrawing,
  EmptyCalendarDrawing,
  EmptyListDrawing,
  EmptySpacesDrawing,
  MaintenanceDrawing,
  NotFoundArtwork,
} from '#client/ui/kit/drawings.tsx'
import { EmptyConversationDrawing } from '#client/ui/kit/EmptyConversationDrawing.tsx'
import { FailedDrawing, LockedDrawing, OfflineDrawing } from '#client/ui/kit/troubleDrawings.tsx'

export default function Drawings() {
  return (
    <div className="flex flex-wrap gap-xl">
      <EmptyListDrawing />
      <EmptyCalendarDrawing />
      <EmptyConversationDrawing />
      <EmptySpacesDrawing />
      <EmptyBinDrawing />
      <AllDoneDrawing />
      <FailedDrawing />
      <OfflineDrawing />
      <LockedDrawing />
      <NotFoundArtwork />
      <MaintenanceDrawing />
    </div>
  )
}
