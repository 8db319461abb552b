import {startBackend} from './server.ts';

const port = Number(process.env.PORT ?? 5002);
const {url} = await startBackend({port});
console.log(`本地后端已启动：${url}`);
