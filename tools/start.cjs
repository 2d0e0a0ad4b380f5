// Node reads and writes all files with four threads, which sign-ins and pictures would take for themselves. It wants to know of more
// before it reads the first module: so this is none.
process.env.UV_THREADPOOL_SIZE ??= '12'

async function start() {
  await import('./prepare.js')
  process.setSourceMapsEnabled(true)
  await import(`../${process.env.BUILD_FOLDER}/server/main.js`)
}

void start()
