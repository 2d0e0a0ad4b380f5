import type { SharingMarks } from '#common/clips/sharing/records.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** If it is deleted, its clips and the folders in it stay. */
    ScreenClipFolder: SharingMarks & { name: string; parent_folder_id?: string | null }
    /** A clip that somebody wants to find again. */
    ScreenClipStar: { clip_id: string }
  }
}
