import {Hono, type MiddlewareHandler} from 'hono';
import {cors} from 'hono/cors';
import type {Answers} from './answer/answers.ts';
import type {State} from './data/state.ts';
import {accountRoutes} from './routes/account.ts';
import {administrationRoutes} from './routes/administration.ts';
import {appRoutes} from './routes/app.ts';
import {authRoutes} from './routes/auth.ts';
import {chatRoutes} from './routes/chats.ts';
import {downloadRoutes} from './routes/downloads.ts';
import {extraRoutes} from './routes/extras.ts';
import {favoriteRoutes} from './routes/favorites.ts';
import {fileRoutes} from './routes/files.ts';
import {inquirerRoutes} from './routes/inquirers.ts';
import {mailRoutes} from './routes/mail.ts';
import {organizationRoutes} from './routes/organization.ts';
import {pointsRoutes} from './routes/points.ts';
import {prospectRoutes} from './routes/prospects.ts';
import {sharingRoutes} from './routes/sharing.ts';
import {signInServiceRoutes} from './routes/signInService.ts';
import {storageRoutes} from './routes/storage.ts';
import {createGuards, type Env} from './web/http.ts';
import {Refusal} from './web/refusal.ts';
import type {Services} from './web/services.ts';

const MAIN_ROUTES = [
  appRoutes,
  authRoutes,
  accountRoutes,
  chatRoutes,
  fileRoutes,
  favoriteRoutes,
  sharingRoutes,
  inquirerRoutes,
  prospectRoutes,
  pointsRoutes,
  organizationRoutes,
  administrationRoutes,
  mailRoutes,
];

/** All routes. `intercept` sees every request but preflight ones before they do. */
export function createApp(state: State, answers: Answers, intercept?: MiddlewareHandler<Env>): Hono<Env> {
  const services: Services = {state, answers, guards: createGuards(state)};
  const app = new Hono<Env>();

  app.use(cors({origin: '*', exposeHeaders: ['Content-Disposition'], maxAge: 600}));
  if (intercept) app.use(intercept);

  app.get('/web', c => c.json({}));
  app.get('/web/ping', c => c.json({}));
  for (const routes of MAIN_ROUTES) app.route('/web', routes(services));
  app.route('/storage/v1/object', storageRoutes(services));
  app.route('/auth/v1', signInServiceRoutes(services));
  app.route('/downloads', downloadRoutes(services));
  app.route('/', extraRoutes());

  app.notFound(c => c.json({error: '接口不存在'}, 404));
  app.onError((error, c) => {
    if (error instanceof Refusal) return Response.json(error.body, {status: error.status});
    console.error(`[backend] ${c.req.method} ${c.req.path}`, error);
    return c.json({error: '服务器内部错误'}, 500);
  });
  return app;
}
