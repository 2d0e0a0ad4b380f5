/** The channel on which open consoles hear that another operator has done something. */
export const CONSOLE_NEWS = '/console'
