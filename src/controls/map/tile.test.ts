import { createServer, type IncomingHttpHeaders } from 'node:http'
import type { AddressInfo } from 'node:net'
import { url } from '@/core/config'
import { loadTile } from './tile'

test('a map server learns who asks, and its picture comes as one that the page can draw', async () => {
  let asked: IncomingHttpHeaders = {}
  const server = createServer(({ headers, url: path }, response) => {
    asked = headers
    response.writeHead(path === '/1.png' ? 200 : 404, { 'Content-Type': 'image/png' }).end('png')
  })
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done))
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  url.serverUrl = 'https://erp.example.mn:8443/erp-services/RestWS/runJsonz'
  expect(await loadTile(`${address}/1.png`)).toBe('data:image/png;base64,cG5n')
  expect(asked).toMatchObject({
    referer: 'https://erp.example.mn:8443/',
    'user-agent': expect.stringMatching(/^Tolvarin\//),
  })
  await expect(loadTile(`${address}/2.png`)).rejects.toThrow()
  server.close()
})
