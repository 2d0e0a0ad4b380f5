// Builds the client with the assistant. A server shows it to its PREVIEW_ACCOUNTS alone, so that other tests do not meet it.
process.env.VITE_ORLEK_UI_ENABLED ??= 'true'
