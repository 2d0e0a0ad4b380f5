/** Makes the build of the sources as they are now, unless there is one. BUILD_FOLDER says then where it is. */
export function build(): Promise<void>
