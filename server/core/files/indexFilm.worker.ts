import { inWorker } from '#server/core/jobs/inWorker.ts'

/**
 * What browsers record has neither length nor index, so nobody can jump in it before all has loaded. This copies it, as it is, into
 * a film that has both. Answers how many seconds that lasts, or nothing: it can not be read, or would have to be recorded anew.
 */
export const indexFilm = inWorker(
  'indexFilm',
  async ({ path, to }: { path: string; to: string }) => {
    const { Conversion, FilePathSource, FilePathTarget, Input, MP4, Mp4OutputFormat, Output, WEBM, WebMOutputFormat } =
      await import('mediabunny')
    const input = new Input({ formats: [WEBM, MP4], source: new FilePathSource(path) })
    if (!(await input.canRead())) return
    const format =
      (await input.getFormat()) === MP4 ? new Mp4OutputFormat({ fastStart: false }) : new WebMOutputFormat()
    const output = new Output({ format, target: new FilePathTarget(to) })
    const conversion = await Conversion.init({
      input,
      output,
      copy: { mode: 'forced', shiftTolerance: Infinity },
      showWarnings: false,
    })
    if (!conversion.isValid || conversion.discardedTracks.length) return
    await conversion.execute()
    const film = new Input({ formats: [WEBM, MP4], source: new FilePathSource(to) })
    return (await film.getDurationFromMetadata()) ?? 0
  },
  { seconds: 600, megabytes: 600, atOnce: 3 },
)
