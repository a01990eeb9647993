import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { apiInterceptor } from './api.interceptor';
import { InputRequestProvider, type InputRequestRoute } from './input-request.provider';

it.each<[InputRequestRoute, string]>([
  [{ id_provider: 4, id_portal: 7 }, 'id_provider=4'],
  [{ id_portal: 7, id_install: 9 }, 'id_portal=7&id_install=9'],
])('a command goes by its vendor name to the integration of %j', async (route, query) => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(withInterceptors([apiInterceptor])), provideHttpClientTesting()],
  });
  const headers = { 'has-category': 'access_control' };
  const command = { body: { name: 'Torre A' } };
  TestBed.inject(InputRequestProvider).inputRequestExecute(route, 'portal_user_unit', command, headers).subscribe();

  const http = TestBed.inject(HttpTestingController);
  const { request } = await vi.waitFor(() => http.expectOne(`/v1/application/input-request/execute?${query}`));
  expect(request.headers.get('has-category')).toBe('access_control');
  expect(request.body).toEqual({
    event: 'Quorvi\\Vendor\\Api\\Portal\\UserUnit\\All',
    replace_url_params: {},
    query_params: {},
    replace_header_params: {},
    body: { name: 'Torre A' },
  });
});
