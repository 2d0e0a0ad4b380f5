import {
  AllDoneDrawing,
  EmptyBinDrawing,
  EmptyCalendarDrawing,
  EmptyConversationDrawing,
  EmptyListDrawing,
  EmptySpacesDrawing,
  FailedDrawing,
  LockedDrawing,
  MaintenanceDrawing,
  NotFoundArtwork,
  OfflineDrawing,
} from '#client/ui/kit/drawings.tsx'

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
