import type { SharingMarks } from '#common/clips/sharing/records.ts'

/** What somebody has wanted of a recording, as it was when it began. */
export interface RecordingChoices {
  /** A browser tab, a window of an application, or the whole screen. */
  source: 'tab' | 'window' | 'screen'
  quality: 'audio' | 'balanced' | 'high'
  include_system_audio: boolean
  audio_device_id: string
  camera_enabled: boolean
  camera_device_id: string
  bubble_position: 'top-left' | 'top-right' | 'bottom-left' | 'bottom-right'
}

declare module '#common/core/records.ts' {
  interface Records {
    /**
     * A film in the library of a workspace: somebody has recorded or uploaded it. `created_by` is its author. Until its film is
     * there, which takes some seconds, it has no `file_url`, and is for its author alone.
     */
    ScreenClip: SharingMarks &
      Partial<Omit<RecordingChoices, 'source' | 'quality'>> & {
        name: string
        clip_type: 'screen_recording' | 'uploaded_video'
        source: RecordingChoices['source'] | 'upload'
        quality: RecordingChoices['quality'] | 'original'
        duration_ms: number
        /** Stands in the library for its author alone, such as one that was recorded for a message. */
        is_private?: boolean
        file_url?: string | null
        file_name?: string
        file_type?: string
        size?: number
        sha256?: string
        storage_provider?: string
        storage_key?: string
        /** A still picture of it, which comes a little later. */
        poster_url?: string | null
        /** None: it lies at the top. */
        folder_id?: string | null
        /** How often others have begun to watch it. */
        view_count?: number
        /** How many notes people have left in it. */
        comment_count?: number
      }
  }
}
